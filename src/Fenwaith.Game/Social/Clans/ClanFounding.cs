namespace Fenwaith.Game;

/// <summary>Lets players who have fought enough battles found a clan.</summary>
/// <param name="isPriceReserved">Whether a clan has already been ordered, so that the wallet no longer includes its price.</param>
public sealed class ClanFounding(
    Messenger messenger, UserSettings profile, Wallet wallet, PlayerClan clan, ChatBan ban, ChatNotices notices, Func<bool> isPriceReserved)
{
    public const int Price = SharedPrices.Clan;

    /// <summary>Number of the player's battles when they were last counted. Counting them reads all vehicles in the profile.</summary>
    private int _battleCount;

    /// <summary>Number of battles that a player has to fight before they can found a clan. Set by the server.</summary>
    private static int MinBattles => Preferences.GetInteger("clanafterbattles");

    /// <summary>Whether the player has to fight more battles before they can found a clan. Call <see cref="CountBattles"/> first.</summary>
    public bool IsLocked => _battleCount < MinBattles;

    public bool IsAffordable => wallet.Coins >= Price || isPriceReserved();

    public void Clear() => _battleCount = 0;

    /// <summary>Counts the player's battles again. Called when the chat panel shows the player's current data.</summary>
    public void CountBattles()
    {
        Log.Info($"--------------------battle_to_unlock: {MinBattles}");
        _battleCount = profile.LifetimeTotals.CountBattles();
    }

    public static void ExplainLock() => MenuMessageWindow.Open()?.Show(SystemMessages.ClanCreateDenied, values: MinBattles);

    /// <param name="onRefused">Called with the reason if the clan can't be founded, but not if <see cref="IsLocked"/>.</param>
    public void Found(string name, string tag, Action<Phrase> onRefused)
    {
        if (IsLocked) ExplainLock();
        else if (CheckNamesAndPrice(name, tag) is { } problem) Refuse(problem);
        else messenger.Server?.Clans.Create(name, tag, HandleReply);

        void HandleReply(string reply)
        {
            if (reply == Replies.Ok) OnFounded();
            else Refuse(GetRefusal(reply));
        }

        void Refuse(Phrase reason)
        {
            MenuSounds.PlayError();
            onRefused(reason);
        }
    }

    /// <summary>Returns why a clan can't be founded with this name and tag, or null. Offensive ones count towards a chat ban.</summary>
    private Phrase? CheckNamesAndPrice(string name, string tag)
    {
        if (name == "") return UiText.ClanNameMissing;
        if (tag == "") return UiText.ClanTagMissing;
        if (!RegexUtils.IsValidClanName(name)) return UiText.InvalidClanName;
        if (!RegexUtils.IsValidClanTag(tag)) return UiText.InvalidClanTag;
        if (!IsAffordable) return UiText.NewClanPrice;
        if (!ban.TryAcceptLanguage(name)) return UiText.OffensiveClanName;
        return ban.TryAcceptLanguage(tag) ? null : UiText.OffensiveClanTag;
    }

    private static Phrase GetRefusal(string reply) => reply switch
    {
        Replies.ClanNameTaken => UiText.ClanNameIsTaken,
        Replies.ClanTagTaken => UiText.ClanTagIsTaken,
        Replies.LeftClanRecently => UiText.YouLeftClanRecently,
        _ => UiText.ClanNotCreated,
    };

    /// <summary>Called when the server has created the clan and taken its price.</summary>
    internal void OnFounded()
    {
        messenger.Server?.WalletReports.ReportPrice("Create Clan", -Price);
        MenuSounds.PlayPurchase();
        clan.Load(() =>
        {
            if (!clan.IsJoined) return;
            notices.Show(UiText.YourClanRank.Format(UiText.General));
            notices.Show(UiText.ClanCreated);
        });
    }
}
