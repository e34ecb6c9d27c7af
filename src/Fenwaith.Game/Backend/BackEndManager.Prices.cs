using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Prices and rewards that the server changes without a new version of the game. Without a whole list those in force stay.
/// </summary>
public sealed partial class BackEndManager
{
    public void GetMedals() => GetPrices(Scripts.GetMedalPrice, SaveMedalsPrice);
    public void GetAchievement() => GetPrices(Scripts.GetAchievementPrice, SaveAchievementPrice);
    public void GetTierPrice() => GetPrices(Scripts.GetTierPrice, SaveTierPrice, TankManager.ForgetPrices);

    /// <param name="forget">Takes back what another server, or this one, has named before.</param>
    private void GetPrices(Script script, Action<string> save, Action? forget = null)
    {
        var cipher = ServerLogin.Cipher; // the player may sign in before the answer is here
        Ask(script, new(), reply =>
        {
            if (reply == "") return; // the server does not know this player yet
            // Their number, the prices, and the end of the last one.
            var pieces = Records.Split(cipher.Decipher(reply) ?? "", Separator.Field);
            var isNumber = int.TryParse(pieces[0], NumberStyles.Integer, CultureInfo.InvariantCulture, out var count);
            if (!isNumber || pieces.Length != count + 2L)
            {
                FWDebug.LogError($"{script.File} error incorrect lenght: {pieces.Length} != {pieces[0]}");
                return;
            }
            forget?.Invoke();
            foreach (var entry in pieces.AsSpan(1, count)) save(entry);
            foreach (var page in Known<IOverHangar>.All)
                if (page is HangarPage { ShowNow: true } shop) shop.Refresh(); // nobody pays another price than he reads
        });
    }

    /// <summary>The name of a medal and its gold.</summary>
    public static void SaveMedalsPrice(string price)
    {
        var fields = new FieldReader(price, Separator.Pair);
        var (name, gold) = (fields.Text(), fields.Whole(least: 0));
        if (fields.HasFailed) return;
        switch (name)
        {
            case "Executioner": StaticIdentifiers.GoldForExecutioner = gold; break;
            case "Defender": StaticIdentifiers.GoldForDefender = gold; break;
            case "AceGunner": StaticIdentifiers.GoldForAceGunner = gold; break;
            case "DroneKiller": StaticIdentifiers.GoldForDroneKiller = gold; break;
        }
    }

    /// <summary>The number of an achievement, its gold and its coins.</summary>
    public static void SaveAchievementPrice(string price)
    {
        var fields = new FieldReader(price, Separator.Number);
        var (order, gold, coins) = (fields.Whole(), fields.Whole(least: 0), fields.Whole(least: 0));
        if (!fields.HasFailed) AchievementuUIList.Instance.SetAchievementGoldAndCoin(order, gold, coins);
    }

    /// <summary>A tier and what its vehicles cost. It stays for later runs, so a damaged price must not make them free.</summary>
    public static void SaveTierPrice(string price)
    {
        var fields = new FieldReader(price, Separator.Pair);
        var (tier, coins) = (fields.Whole(), fields.Whole(least: 1));
        if (!fields.HasFailed) TankManager.KeepPrice(tier, coins);
    }
}
