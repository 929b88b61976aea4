#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Object.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <vector>

namespace game {

class DrawnObject;
class ScrollItem_ItemDiscovered;

ENUM(DiscoveryMenuTypeID, int,
     Discovery = 0, // to open what is new
     ChainInfo = 1) // somebody asks what an object grows into

struct DiscoveryMenuDefinition : ModalDialogDefinition {
    DiscoveryMenuDefinition(const MatchObjectDefinition& definition, DiscoveryMenuTypeID type)
        : ModalDialogDefinition("ModalDiscovery"), Definition(&definition), Type(type) {
        CloseWithExternalTap = false; // the player scrolls and taps all over it
    }

    const MatchObjectDefinition* Definition; // whose chain to show
    DiscoveryMenuTypeID Type;
};

// All kinds of a chain in a row. What was just discovered is opened by a tap.
class Menu_ItemsDiscovered : public ModalView<DiscoveryMenuDefinition, NGUI_ModalDialog> {
    COMPONENT(Menu_ItemsDiscovered, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> m_labelChain;
    engine::Ref<engine::Object> m_headerDiscovery, m_headerChainInfo;
    engine::Ref<engine::ScrollView> m_scrollView; // its content holds the rows
    FIELDS(Menu_ItemsDiscovered, m_labelChain, m_headerDiscovery, m_headerChainInfo, m_scrollView)

    void BT_Close() { Hide(); }
    METHODS(Menu_ItemsDiscovered, BT_Close)

    // Just discovered and not opened yet, oldest first.
    static inline std::vector<MatchObjectDefinition*> NewDiscoveryList;
    static void AddToNewDiscoveryList(MatchObjectDefinition& definition);
    // For each object that comes into being in play: the first of its kind is a discovery.
    static void TryItemDiscovered(const DrawnObject& object);

protected:
    void Fill(const DiscoveryMenuDefinition& definition) override;

private:
    void AddAllItems(const MatchObjectDefinition& definition);
    void FocusScrollViewOnItem(const MatchObjectDefinition& definition);

    std::vector<ScrollItem_ItemDiscovered*> GridChildren; // in the order of the chain
};

} // namespace game
