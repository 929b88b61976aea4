/*
 * Keeps a state switch in step with whether a feature can offer its video. Init subscribes to two
 * kinds of change events and renders once; after that, events that concern the feature render
 * again. Withdraw and destruction both end the subscriptions.
 */
#include "features/ads/Component_W2E_Toggler.h"

#include "engine/object/Register.h"
#include "features/ads/W2EManager.h"
#include "framework/events/SystemEventManager.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_W2E_Toggler)

static constexpr SystemEventType k_changes[]{SystemEventType::OnW2EStateChanged,
                                             SystemEventType::OnW2EFeatureStateChanged};

void Component_W2E_Toggler::Init(std::function<int()> getGemCost, bool sendVisibleStat) {
    OnDestroyed(); // it may have been shown before
    for (const SystemEventType change : k_changes)
        SystemEventManager::Instance().Subscribe(change, {this, &Component_W2E_Toggler::OnStateChanged});
    m_getGemCost = std::move(getGemCost);
    m_sendVisibleStat = sendVisibleStat;
    // Makes the Render below count as a new appearance: an offer that is available at once is
    // reported again for what is shown now.
    m_available = false;
    Render();
}

void Component_W2E_Toggler::Withdraw() {
    // Without the subscriptions, no event can switch the state back before the next Init.
    OnDestroyed();
    UIUtils::SafeSetState(StateSwitch, "Unavailable");
}

void Component_W2E_Toggler::OnDestroyed() {
    for (const SystemEventType change : k_changes)
        SystemEventManager::Instance().Unsubscribe(change, {this, &Component_W2E_Toggler::OnStateChanged});
}

void Component_W2E_Toggler::OnStateChanged(const SystemEvent& event) {
    const auto* changed = event.DataAs<W2EFeature>(); // null: all may have
    if (!changed || *changed == Feature) Render();
}

void Component_W2E_Toggler::Render() {
    const int cost = m_getGemCost ? m_getGemCost() : 0;
    const bool isAvailable = W2EManager::Instance().IsW2EAvailable(Feature, cost);
    // Reports only the step from unavailable to available. If the renders find no, yes, yes, no,
    // yes, two reports are sent.
    if (isAvailable && !m_available && m_sendVisibleStat) W2EManager::Instance().OnFeatureVisible(Feature);
    m_available = isAvailable;
    UIUtils::SafeSetState(StateSwitch, isAvailable ? "Available" : "Unavailable");
}

} // namespace game
