#pragma once

#include "data/Currencies.h"
#include "data/Globals.h"
#include "data/RenewableCurrencyManager.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "tests/GameTest.h"

namespace game {

// A new player's wallet, in a running game.
class WalletFixture : public GameTest {
protected:
    WalletFixture() {
        engine::Object::Create("Game")->Add<Game>();
        Game::SetGameState(GameStateID::InLevel);
        StartWallet();
    }
    static void StartWallet() {
        Globals::Init();
        Currencies::Init();
        RenewableCurrencyManager::Instance().Init();
        Currencies::SetNewGameData();
        RenewableCurrencyManager::Instance().OnLoad({});
    }
    static int Amount(CurrencyID currency) { return Currencies::GetCurrencyAmount(currency); }
    static void Set(CurrencyID currency, int amount, int cap) {
        Currencies::ForceSetCurrencyCap(currency, cap);
        Currencies::SetCurrencyAmount(currency, amount, false);
    }
};

} // namespace game
