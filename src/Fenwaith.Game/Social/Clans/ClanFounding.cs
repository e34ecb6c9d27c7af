using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Lets players who have fought enough battles found a clan.</summary>
public sealed class ClanFounding(Messenger messenger, PlayerClan clan)
{
    public const int Price = Endpoints.ClanPrice;

    private int _battleCount;

    /// <summary>Number of battles that a player has to fight before they can found a clan. Set by the server.</summary>
    private static int MinBattles => Preferences.GetInteger("clanafterbattles");

    /// <summary>Whether the player has to fight more battles before they can found a clan.</summary>
    public bool IsLocked => _battleCount < MinBattles;

    /// <summary>
    /// Whether the player can afford to found a clan. While a clan is being founded, its price has already been reserved.
    /// </summary>
    public static bool IsAffordable =>
        UserManager.Instance.Wallet.Coins >= Price || BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.CreateClan);

    public void Clear() => _battleCount = 0;

    /// <summary>Updates the player's number of battles, which determines whether they can found a clan.</summary>
    public void UpdateLock()
    {
        Log.Info($"--------------------battle_to_unlock: {MinBattles}");
        _battleCount = UserSettings.Instance.OwnedVehicles.CountBattles();
    }

    public static void ExplainLock() => WindowManager.ShowWindowSystemMessage()?.ShowClanCreateDenied(MinBattles);

    /// <param name="onRefused">Called with the reason if the clan can't be founded.</param>
    public void Found(string name, string tag, Action<Phrase> onRefused)
    {
        if (IsLocked) ExplainLock();
        else if (FindProblem(name, tag) is { } problem) Refuse(problem);
        else messenger.Server?.Clans.Create(name, tag, HandleReply);

        void HandleReply(string reply)
        {
            if (reply == Replies.Ok) Pay();
            else Refuse(GetRefusal(reply));
        }

        void Refuse(Phrase reason)
        {
            MenuSounds.PlayError();
            onRefused(reason);
        }
    }

    /// <summary>Returns the reason why a clan with this name and tag can't be founded, or null if it can.</summary>
    private static Phrase? FindProblem(string name, string tag)
    {
        if (name == "") return UiText.ClanNameMissing;
        if (tag == "") return UiText.ClanTagMissing;
        if (!RegexUtils.IsValidClanName(name)) return UiText.InvalidClanName;
        if (!RegexUtils.IsValidClanTag(tag)) return UiText.InvalidClanTag;
        if (!IsAffordable) return UiText.NewClanPrice;
        if (!VulgarWordList.GetCheckedSentence(name)) return UiText.OffensiveClanName;
        return VulgarWordList.GetCheckedSentence(tag) ? null : UiText.OffensiveClanTag;
    }

    private static Phrase GetRefusal(string reply) => reply switch
    {
        Replies.ClanNameTaken => UiText.ClanNameIsTaken,
        Replies.ClanTagTaken => UiText.ClanTagIsTaken,
        Replies.LeftClanRecently => UiText.YouLeftClanRecently,
        _ => UiText.ClanNotCreated,
    };

    /// <summary>Pays for a clan that the server has created, and loads it.</summary>
    internal void Pay()
    {
        messenger.Server?.Wallet.ReportPrice("Create Clan", -Price);
        MenuSounds.PlayPurchase();
        clan.Load(() =>
        {
            if (!clan.IsJoined) return;
            var notices = ChatNotices.In(ActualChatPanel.Clan);
            notices.Show(UiText.YourClanRank.Format(UiText.General));
            notices.Show(UiText.ClanCreated);
        });
    }
}
