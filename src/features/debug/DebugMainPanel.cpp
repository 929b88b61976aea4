#include "features/debug/DebugMainPanel.h"

#include "engine/draw/Material.h"
#include "engine/input/Input.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/debug/AdSettings.h"
#include "features/debug/DebugSwitchesPanel.h"
#include "framework/infra/ApplicationInfo.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(DebugMainPanel)

using engine::Color;

static engine::Ref<engine::Object> s_debugMenu;

void DebugMainPanel::Create() {
    RestoreDebugSwitches();
    AdSettings::Use();
    s_debugMenu = engine::Template::Create("DebugMainPanel");
    engine::Scene::KeepAcrossLoads(s_debugMenu);
}
void DebugMainPanel::SetSeen(bool isSeen) {
    if (s_debugMenu) s_debugMenu->SetActive(isSeen);
}

void DebugMainPanel::SetUpOnCreate() {
    Version->SetText("v" + ApplicationInfo::Version() + " (" +
                     std::to_string(ApplicationInfo::BuildNumber()) + ")");
    std::vector<DebugPanelBase::Kind>& kinds = DebugPanelBase::Kinds();
    std::ranges::sort(kinds, {}, &DebugPanelBase::Kind::order);
    for (const DebugPanelBase::Kind& kind : kinds) {
        engine::Object* tab = engine::Template::Create("DebugTab", Tabs);
        tab->SetName(kind.name);
        tab->Get<engine::Button>()->SetText(kind.name);
        tab->Get<engine::Button>()->clicked += [this, &kind] { Open(kind); };
    }
}

void DebugMainPanel::PressedDebugToggle() {
    Menu->SetActive(!Menu->IsActive());
    Opener->SetActive(!Menu->IsActive());
    if (Menu->IsActive() && !m_open) Open(DebugPanelBase::Kinds().front());
}

void DebugMainPanel::Open(const DebugPanelBase::Kind& kind) {
    constexpr Color k_plate{0.24f, 0.18f, 0.36f, 1}, k_text{0.95f, 0.92f, 1, 1};
    if (!m_panels.contains(kind.name)) m_panels[kind.name] = kind.make(); // throws while its feature is off
    if (m_open) m_open->Hide();
    m_open = m_panels.at(kind.name).get();
    for (const auto& tab : Tabs->Children()) { // the open one is light
        const bool isOpen = tab->Name() == kind.name;
        tab->Get<engine::Picture>()->SetColor(isOpen ? k_text : k_plate);
        tab->GetInChildren<engine::Label>()->SetColor(isOpen ? k_plate : k_text);
    }
    m_open->Show(*Rows);
}

void DebugMainPanel::Tick() {
    for (const engine::KeyPress& press : engine::Input::KeyPresses())
        if (press.control && press.key == engine::Key::D) PressedDebugToggle();
    for (const auto& [name, panel] : m_panels) panel->Tick();
    if (Menu->IsActive() && m_open) m_open->Update();
}

} // namespace game
