using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Reasons why a player's gold or coins change. The server records them.</summary>
public enum ChangeAccountPrice { TapPointer, SkipUpgrade }

/// <summary>Reports the player's gold and coins to the server, and why they change. The local balances have already been updated.</summary>
public sealed partial class BackEndManager
{
    public void SaveCoins(int coins) =>
        StartRequest(Endpoints.SaveCoins, new() { { "coins", coins } }, static reply => Log("Coins saved" + reply));

    public void SaveGold(int gold) =>
        StartRequest(Endpoints.SaveGold, new() { { "gold", gold } }, static reply => Log("Gold saved" + reply));

    public void SavePlatinumBattles(string platinumBattles) =>
        StartRequest(Endpoints.SavePlatinumBattles, new() { { "battles", platinumBattles } },
            static reply => Log("Platinum battles saved" + reply));

    /// <summary>Sends the balances of gold and coins. Called after the player has spent gold or exchanged it for coins.</summary>
    public void PurchaseCoins() =>
        StartRequest(Endpoints.PurchaseCoins, new() { { "coin", UserSettings.Instance.Coins }, { "gold", UserSettings.Instance.Golds } });

    public void ConsumeGoldsAndCoins(int gold, int coins, ChangeAccountPrice reason) => Move(Endpoints.ConsumeGolds, gold, coins, reason);
    public void AddGoldsAndCoins(int gold, int coins, ChangeAccountPrice reason) => Move(Endpoints.AddGoldsAndCoins, gold, coins, reason);

    private void Move(Endpoint endpoint, int gold, int coins, ChangeAccountPrice reason) =>
        StartRequest(endpoint, new() { { "coin", coins }, { "gold", gold }, { "reason", (int)reason } });

    /// <param name="price">The change in the balance. Negative if the player has bought something.</param>
    public void ChangeUserAccount(string type, int price) =>
        StartRequest(Endpoints.ChangeAccountPrice, new() { { "type", type }, { "price", price } });

    /// <summary>Reports that the player has watched a video ad to its end.</summary>
    public void UploadClickToAds()
    {
        if (IsReady) StartRequest(Endpoints.ClickAds, new() { { "rona", GameStats.Instance.RoomName } });
    }

    public void SaveShoppingEvent(string reason) => StartRequest(Endpoints.PostShoppingEvent, new() { { "reason", reason } });
}
