#include "ui/hud/HudFrame.h"

#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "data/time/VGDate.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/store/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "presentation/hints/Calls.h"
#include "ui/UIUtils.h"
#include "ui/hud/HUD_ContainerItem.h"
#include "ui/hud/HudPlace.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(HudFrame)

static std::vector<HudFrame*> s_hudFrames;

// --- Offers that were opened today ---

static std::string OfferKey(const HudButtonInfo& offer) {
    return "HudOfferOpened/" + offer.look;
}
static void RememberOpened(const HudButtonInfo& offer) {
    Preferences::SetInt(OfferKey(offer), VGDate::Today());
    Preferences::Save();
}
static bool WasOpenedToday(const HudButtonInfo& offer) {
    return Preferences::GetInt(OfferKey(offer)) == VGDate::Today();
}

// --- Filling ---

void HudFrame::SetUpOnCreate() {
    s_hudFrames.push_back(this);
    Fill(UIPanelManager::CurrentState());
}
void HudFrame::OnDestroyed() {
    std::erase(s_hudFrames, this);
}

void HudFrame::ShowFor(UIPanelManager::State place) {
    for (HudFrame* frame : std::vector(s_hudFrames)) frame->Fill(place);
}

Object* HudFrame::Group(HudGroup group) const {
    return Owner()->Find("Safe/" + EnumName(group));
}

void HudFrame::Fill(UIPanelManager::State place) {
    for (const Item& item : m_items) Destroy(item.object);
    Destroy(m_folded);
    m_items.clear();
    for (const HudButtonInfo* info : HudButton::AllIn(place)) Add(*info);
    m_nextAppearance = 0;
    Update();
}

void HudFrame::Add(const HudButtonInfo& info) {
    Object* object = Template::Create(info.look, Group(info.group));
    if (!object) return;
    if (info.group == HudGroup::Main) object->SetSiblingIndex(0); // the first is the outermost
    if (auto* button = object->GetInChildren<Button>(true)) {
        if (info.clicked) button->clicked += info.clicked;
        if (info.secondsLeft) button->clicked += [&info] { RememberOpened(info); };
    }
    m_items.push_back({&info, object});
}

// --- A new camp ---

// It begins with what its first goal needs. The second star brings the lesser buttons, the third offers and
// badges.
static constexpr int k_starsForOffers = 3;

static bool IsTooEarlyFor(const HudButtonInfo& info) {
    // The way out, and the settings; also the lock of the view, when it is closed.
    const int basicPlaces = Game::ScrollLock_SavedState ? 3 : 2;
    return Calls::IsCampBelow(info.group == HudGroup::Now                                 ? k_starsForOffers
                              : info.group == HudGroup::Place && info.order > basicPlaces ? 2
                                                                                          : 0);
}

static HudBadge BadgeOf(const HudButtonInfo& info) {
    return info.badge && !Calls::IsCampBelow(k_starsForOffers) ? info.badge() : HudBadge{};
}

// --- What shows, and with which marks ---

void HudFrame::Refresh() {
    for (HudFrame* frame : std::vector(s_hudFrames)) frame->Update();
}

void HudFrame::Tick() {
    if (Time::Now() >= m_nextUpdate) Update();
    MakeWayForDragging();
}

// One of the button's marks, made when it is first needed.
static Object* MarkOn(Object& button, const std::string& look, bool isWanted) {
    Object* mark = button.Find(look);
    if (!mark && isWanted) mark = Template::Create("widgets/" + look, &button);
    const bool appears = mark && isWanted && !mark->IsActive();
    if (mark) mark->SetActive(isWanted);
    if (appears) mark->GetOrAdd<ClipPlayer>()->Play("appears");
    return isWanted ? mark : nullptr;
}

static void ShowBadge(Object& button, const HudBadge& badge) {
    MarkOn(button, "BadgeReady", badge.isReady);
    const bool isWanted = !badge.isReady && (badge.isNew || badge.count > 0);
    const Object* mark = MarkOn(button, "Badge", isWanted);
    if (!mark) return;
    auto* shown = mark->Get<Badge>();
    if (badge.count <= 0)
        shown->SetText("!");
    else
        badge.isRough ? shown->SetRoughCount(badge.count) : shown->SetCount(badge.count);
}

static void ShowCaption(Object& button, const HudCaption& caption) {
    const Object* mark = MarkOn(button, "Caption", !caption.text.empty());
    if (!mark) return;
    mark->GetInChildren<Label>(true)->SetText(caption.text);
    mark->Get<Picture>()->sprite = HudCaption::Plate(caption.isLive);
}

void HudFrame::Update() {
    m_nextUpdate = Time::Now() + 1;
    std::erase_if(m_items, [](const Item& item) { return !item.object; });
    for (std::size_t first = 0, end; first < m_items.size(); first = end) {
        const HudButtonInfo& info = *m_items[first].info;
        for (end = first + 1; end < m_items.size(); ++end)
            if (m_items[end].info->group != info.group || m_items[end].info->order != info.order) break;
        UpdateSpot(Spot(m_items).subspan(first, end - first));
    }
    for (const Item& item : m_items) {
        if (!item.object->IsActive()) continue;
        if (item.info->badge) ShowBadge(*item.object, BadgeOf(*item.info));
        if (item.info->caption) ShowCaption(*item.object, item.info->caption());
    }
    FoldMain();
    LetOneCall();
}

// The first with something to be taken. Two at once would be a din, and nobody calls who drags something.
void HudFrame::LetOneCall() {
    const auto calls = [](const Item& item) {
        return item.object->IsActive() && BadgeOf(*item.info).isReady;
    };
    const auto first =
        m_isDragging || Calls::IsGuideLeading() ? m_items.end() : std::ranges::find_if(m_items, calls);
    Object* caller = first == m_items.end() ? nullptr : first->object->Find("Icon");
    if (m_caller == caller) return;
    if (m_caller) {
        m_caller->Get<ClipPlayer>()->Stop("calls");
        m_caller->SetLocalScale(1);
        m_caller->SetLocalRotation({});
    }
    m_caller = caller;
    if (caller) caller->GetOrAdd<ClipPlayer>()->Play("calls");
}

void HudFrame::UpdateSpot(Spot spot) {
    if (spot.size() == 1 && !spot[0].info->applies) return;
    // Offers that weren't opened today come first, then the one that ends first. The one that the player sees
    // stays.
    const auto turn = [](const Item& item) {
        if (!item.info->secondsLeft) return std::tuple(false, false, 0.);
        return std::tuple(WasOpenedToday(*item.info), !item.object->IsActive(), item.info->secondsLeft());
    };
    const Item* chosen = nullptr;
    int applying = 0;
    for (Item& item : spot) {
        const bool isTooEarly = IsTooEarlyFor(*item.info);
        item.wasTooEarly |= isTooEarly;
        if (isTooEarly || (item.info->applies && !item.info->applies())) continue;
        ++applying;
        if (!chosen || turn(item) < turn(*chosen)) chosen = &item;
    }
    const bool wasTaken = std::ranges::any_of(spot, [](const Item& item) { return item.object->IsActive(); });
    for (const Item& item : spot)
        if (&item != chosen) item.object->SetActive(false);
    if (!chosen) return;
    if (!chosen->object->IsActive()) Appear(*chosen, wasTaken);
    UIUtils::SafeSetActive(chosen->object->Find("More"), applying > 1); // a second plate peeks out
}

// What unlocks together comes one after the other. Who sees a button for the first time gets time for it.
void HudFrame::Appear(const Item& item, bool inTakenSpot) {
    constexpr double secondsApart = 2, secondsForNews = 30;
    if (item.info->group == HudGroup::Now && Calls::IsGuideLeading()) return;
    if (!inTakenSpot && Time::Now() < m_nextAppearance) return;
    m_nextAppearance = Time::Now() + (item.wasTooEarly && Game::TutorialOn ? secondsForNews : secondsApart);
    Object& button = *item.object;
    button.SetActive(true);
    button.GetOrAdd<ClipPlayer>()->Play("appears");
    if (!inTakenSpot) Template::Create("ParticleRoot_Appears", &button);
}

// --- Too many main buttons for a narrow screen ---

void HudFrame::FoldMain() {
    constexpr int kept = 2; // the first ones stay
    constexpr float spacing = 16, margins = 60;
    Object* main = Group(HudGroup::Main);
    const Object* people = Group(HudGroup::People);
    if (!main || !people) return;
    float needed = RectTransform::Of(people)->Width() + margins;
    int count = 0;
    std::vector<const Item*> later;
    for (const Item& item : m_items) {
        if (item.info->group != HudGroup::Main) continue;
        const bool isLater = item.info->order > kept;
        if (isLater) later.push_back(&item);
        if (!item.object->IsActive()) continue;
        needed += RectTransform::Of(item.object)->Width() + spacing;
        if (isLater) count += BadgeOf(*item.info).count;
    }
    const bool folds = needed > RectTransform::Of(main)->Above()->Width();
    if (folds && !m_folded) {
        m_folded = Template::Create("hud/FoldedButtons", main);
        if (m_folded) m_folded->SetSiblingIndex(0);
    }
    if (!m_folded) return;
    Object* place = folds ? m_folded->Find("Row") : main;
    for (const Item* item : later) {
        if (item->object->Parent() == place) continue;
        item->object->SetParent(place, false);
        item->object->SetSiblingIndex(0);
    }
    ShowBadge(*m_folded, {.count = count});
    if (!folds) Destroy(m_folded);
}

// --- Making way ---

void HudFrame::Arrive() {
    constexpr float boardFirst = 2.5f;
    for (const HudFrame* frame : s_hudFrames)
        for (const HudGroup group : {HudGroup::Now, HudGroup::People, HudGroup::Main})
            if (const Object* place = frame->Group(group)) place->Get<HudPlace>()->Arrive(boardFirst);
}

void HudFrame::FollowLevel() {
    for (const HudFrame* frame : s_hudFrames)
        for (HUD_ContainerItem* item : frame->Owner()->GetAllInChildren<HUD_ContainerItem>())
            item->OnLevelLoaded();
}

void HudFrame::Slide(HudGroup group, bool out) {
    for (const HudFrame* frame : s_hudFrames)
        if (const Object* place = frame->Group(group)) place->Get<HudPlace>()->Slide(out);
}

void HudFrame::Fade(bool out) {
    for (const HudFrame* frame : s_hudFrames) {
        auto* group = frame->Owner()->GetOrAdd<CanvasGroup>();
        group->interactable = group->blocksTouches = !out;
        Tween::FadeTo(group, out ? 0 : 1, 0.2f);
    }
}

void HudFrame::MakeWayForDragging() {
    constexpr double before = 0.15, after = 0.3; // seconds
    const bool isDragging = MasterObjectMover::IsDraggingObject();
    if (isDragging != std::exchange(m_isDragging, isDragging)) m_dragChanged = Time::Now();
    if (isDragging == m_isFaded || Time::Now() < m_dragChanged + (isDragging ? before : after)) return;
    m_isFaded = isDragging;
    LetOneCall();
    for (const Item& item : m_items) {
        if (item.info->staysWhileDragging || item.info->group == HudGroup::Info) continue;
        auto* group = item.object->GetOrAdd<CanvasGroup>();
        group->blocksTouches = !isDragging;
        Tween::FadeTo(group, isDragging ? 0.25f : 1, 0.15f);
    }
    Slide(HudGroup::Info, isDragging);
}

Padding HudFrame::FreeField() {
    const Object* root = UIPanelManager::GetRootTransform(UIPanelType::UGUI_HUD);
    if (!root) return {};
    const float unit = root->Get<Canvas>()->PixelsPerUnit();
    const bool isUpright = Screen::Height() > Screen::Width();
    return {104 * unit, 104 * unit, (isUpright ? 170 : 88) * unit, 116 * unit};
}

float HudFrame::SignVisibility(Vec2 pixel) {
    const Padding field = FreeField();
    const float fadesWithin = field.left / 4;
    const float inside = std::min({pixel.x - field.left, Screen::Width() - field.right - pixel.x,
                                   pixel.y - field.bottom, Screen::Height() - field.top - pixel.y});
    return fadesWithin > 0 ? std::clamp(1 + inside / fadesWithin, 0.f, 1.f) : 1;
}

// The shortest one after which all of it shows, or as much as there is room for.
static float WayInto(float from, float to, float low, float high) {
    const auto [least, most] = std::minmax({low - from, high - to});
    return std::clamp(0.f, least, most);
}
void HudFrame::BringIntoView(const Rect& partOfBoard) {
    CameraManager* camera = CameraManager::Instance();
    if (!camera || camera->isLocked) return;
    const Padding field = FreeField();
    const auto low = camera->Camera()->ScreenToWorld({field.left, field.bottom}),
               high = camera->Camera()->ScreenToWorld(Screen::Size() - Vec2{field.right, field.top});
    constexpr float k_gap = 0.2f;
    const Vec2 way{WayInto(low.x + k_gap, high.x - k_gap, partOfBoard.x, partOfBoard.Right()),
                   WayInto(low.y + k_gap, high.y - k_gap, partOfBoard.y, partOfBoard.Top())};
    if (way != Vec2{}) camera->SwoopTo(camera->Position2D() + way);
}

void HudFrame::KeepAbove(Vec2 place, float pixels, float most) {
    constexpr float k_room = 0.5f; // for its foot
    CameraManager* camera = CameraManager::Instance();
    if (!camera || camera->isLocked) return;
    const float covered = std::min(camera->Camera()->ScreenToWorld({0, pixels}).y + k_room - place.y, most);
    if (covered > 0) camera->SwoopTo(camera->Position2D() - Vec2{0, covered});
}

} // namespace game
