#pragma once

#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/RenewableCurrencyManager.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "tests/GameTest.h"

namespace game {

// A new player's wallet, in a running game.
class WalletFixture : public GameTest {
protected:
    WalletFixture() {
        engine::Object::Create("Game")->Add<Game>();
        Game::SetGameState(GameStateID::WorldMap);
        SetRenewables();
        StartWallet();
    }
    // One comes every 600 s, up to 5; at most 10 fit. To refill them costs 5 gems for each 600 s. An empty
    // row follows, as spreadsheets leave them.
    static void SetRenewables() {
        ExcelTextDataObject& table = *ExcelTextDataObject::Find("_Data_RenewableCurrencies");
        table.Rows.clear();
        const std::vector<std::string> cells{
            "DragonMission_Energy", "5", "10", "5", "600", "1", "Full", "", "Full", "", "5", "600"};
        table.Rows.emplace_back(table, 2, cells).Set(table.NumColumns - 1, "");
        table.Rows.emplace_back(table, 3, std::vector<std::string>{}).Set(table.NumColumns - 1, "");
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
