namespace Fenwaith.Game;

/// <summary>Reasons why a player's gold or coins change. The server records them.</summary>
public enum ChangeAccountPrice { TapPointer, SkipUpgrade }

/// <summary>Reports the player's gold and coins to the server, and why they change. The local balances have already been updated.</summary>
internal sealed class WalletReports(ServerRequests requests, ServerSession session, UserSettings profile, GameStats lastBattle)
{
    public void SaveCoins(int coins) =>
        requests.Send(Endpoints.SaveCoins, new() { { "coins", coins } }, reply => requests.WriteLog("Coins saved" + reply));

    public void SaveGold(int gold) =>
        requests.Send(Endpoints.SaveGold, new() { { "gold", gold } }, reply => requests.WriteLog("Gold saved" + reply));

    public void SaveCoinsAndGold()
    {
        SaveCoins(profile.Coins);
        SaveGold(profile.Gold);
    }

    public void SavePremiumBattles(string battles) =>
        requests.Send(Endpoints.SavePremiumBattles, new() { { "battles", battles } },
            reply => requests.WriteLog("Platinum battles saved" + reply));

    /// <summary>Sends the balances of gold and coins. Called after the player has spent gold or exchanged it for coins.</summary>
    public void SaveBalances() =>
        requests.Send(Endpoints.SaveBalances, new() { { "coin", profile.Coins }, { "gold", profile.Gold } });

    public void ReportSpending(int gold, int coins, ChangeAccountPrice reason) =>
        ReportChange(Endpoints.ReportSpending, gold, coins, reason);

    public void ReportIncome(int gold, int coins, ChangeAccountPrice reason) =>
        ReportChange(Endpoints.ReportIncome, gold, coins, reason);

    private void ReportChange(Endpoint endpoint, int gold, int coins, ChangeAccountPrice reason) =>
        requests.Send(endpoint, new() { { "coin", coins }, { "gold", gold }, { "reason", (int)reason } });

    /// <param name="price">The change in the balance. Negative if the player has bought something.</param>
    public void ReportPrice(string type, int price) =>
        requests.Send(Endpoints.ReportPrice, new() { { "type", type }, { "price", price } });

    public void ReportWatchedAd()
    {
        if (session.IsSignedIn) requests.Send(Endpoints.ReportWatchedAd, new() { { "rona", lastBattle.RoomName } });
    }

    public void ReportShopping(string reason) => requests.Send(Endpoints.ReportShopping, new() { { "reason", reason } });
}
