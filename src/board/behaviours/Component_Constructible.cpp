#include "board/behaviours/Component_Constructible.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/object/Register.h"
#include "presentation/AudioManager.h"
#include "presentation/SoundIds.h"
#include "save/records/SaveData_DrawnObject.h"
#include "board/behaviours/BuildMenu_ItemDefinition.h"

namespace game {

REGISTER_COMPONENT(Component_Constructible)

void Component_Constructible::Init(const BuildMenu_ItemDefinition& item) {
    m_targetDefinition = item.ObjectDef;
    m_timeLeft.Set(item.BuildSeconds);
    m_speedUpCost = item.SpeedUpCost;
}

void Component_Constructible::AddWork(float seconds) {
    if (Done || !m_targetDefinition) return;
    m_timeLeft.Update(seconds);
    if (m_timeLeft.Going()) return;
    Done = true;
    Get<DrawnObject>()->DestroyAndReplaceWith(*m_targetDefinition, true, ItemSource::Untracked, true);
    AudioManager::Play(SoundClipId::SFX_BuildingFinished);
}

void Component_Constructible::SaveTo(SaveData_DrawnObject& saved) const {
    if (m_targetDefinition)
        saved.m_constructibleData = {m_targetDefinition->PrefabName, m_timeLeft.GetSaveDataObject(),
                                     m_speedUpCost};
}

void Component_Constructible::RestoreFrom(const SaveData_DrawnObject& saved) {
    const auto& site = saved.m_constructibleData;
    m_targetDefinition = site ? MatchObjectDefinition::Find(site->m_targetPrefabName) : nullptr;
    if (!m_targetDefinition) throw engine::FormatError("nobody knows what is built there");
    if (site->m_timeLeft) m_timeLeft = Timer(*site->m_timeLeft);
    m_speedUpCost = site->m_speedUpCost;
}

} // namespace game
