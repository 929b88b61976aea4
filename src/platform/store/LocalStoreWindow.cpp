/*
 * Shows a product with its price and the player's money, and passes his choice to the done that
 * Ask was given. With enough money he can buy or cancel, otherwise only close. While a window is
 * open, s_openStore refers to it, and a further Ask is answered with false.
 */
#include "platform/store/LocalStoreWindow.h"

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Translated.h"

#include <fmt/format.h>

using namespace engine;

namespace platform {

REGISTER_COMPONENT(LocalStoreWindow)

static Ref<LocalStoreWindow> s_openStore;

bool LocalStoreWindow::IsOpen() {
    return bool(s_openStore);
}

std::string LocalStoreWindow::PriceText(std::int64_t price) {
    constexpr const char* k_sign = "icon_piggy_bank"; // nobody takes it for real money
    return fmt::format("<sprite name={}>\u00a0{}", k_sign, price);
}

static std::string MoneyText(std::int64_t price, const PocketMoney& money) {
    // With 320 in hand, a price of 500 leaves 180 missing, and {1} shows 180. With 700 nothing is
    // missing rather than -200, and {1} shows the weekly sum.
    const std::int64_t missing = std::max<std::int64_t>(0, price - money.amount);
    const std::int64_t days = money.DaysUntil(missing, Clock::UnixSeconds());
    std::string text = Translated(std::string(missing > 0 ? "Store/TooLittle" : "Store/Have") +
                                  (days == 1 ? "_Singular" : "_Plural"));
    text = ReplaceAll(text, "{0}", LocalStoreWindow::PriceText(money.amount));
    text = ReplaceAll(text, "{1}", LocalStoreWindow::PriceText(missing > 0 ? missing : PocketMoney::k_aWeek));
    return ReplaceAll(text, "{2}", std::to_string(days));
}

void LocalStoreWindow::Ask(const std::string& name, std::int64_t price, const PocketMoney& money, Done done) {
    // This answer comes within the call, before Ask returns.
    if (s_openStore) return done(false); // one question at a time
    Object* screen = Template::Create("LocalStoreWindow");
    Scene::KeepAcrossLoads(screen);
    auto* window = screen->Get<LocalStoreWindow>();
    s_openStore = window;
    window->m_done = std::move(done);
    window->Name->SetText(Translated(name));
    window->Price->SetText(PriceText(price));
    window->Money->SetText(MoneyText(price, money));
    const bool isEnough = money.amount >= price;
    window->BuyButton->SetActive(isEnough);
    window->CancelButton->SetActive(isEnough);
    window->CloseButton->SetActive(!isEnough);
}

void LocalStoreWindow::Close(bool isAgreed) {
    Destroy(Owner());
    // Cleared before done runs, so that IsOpen is already false there and done may open the next
    // window.
    s_openStore = nullptr;
    if (const Done done = std::exchange(m_done, nullptr)) done(isAgreed);
}

} // namespace platform
