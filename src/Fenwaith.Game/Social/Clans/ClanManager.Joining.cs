using Fenwaith.Net;

namespace Fenwaith.Game;

// Creating a clan, and sending invitations and requests to join one. See ClanAnswers for the answers.
public static partial class ClanManager
{
    /// <summary>Number of battles that a player has to fight before they can create a clan. Set by the server.</summary>
    private static int MinBattlesForClan => Preferences.GetInteger("clanafterbattles");

    private static int _battleCount;

    /// <summary>Whether the player has to fight more battles before they can create a clan.</summary>
    public static bool IsLocked => _battleCount < MinBattlesForClan;

    /// <summary>Updates the player's number of battles, which determines whether they can create a clan.</summary>
    internal static void SetLock()
    {
        Log.Info($"--------------------battle_to_unlock: {MinBattlesForClan}");
        _battleCount = TankManager.Instance.GetAllBattles();
    }

    public static void ShowLockInfo() => WindowManager.ShowWindowSystemMessage()?.ShowClanCreateDenied(MinBattlesForClan);

    /// <summary>
    /// Whether the player can afford to create a clan. While a clan is being created, its price has already been reserved.
    /// </summary>
    public static bool CanAffordClan =>
        UserManager.Instance.Coins >= CoinCount || BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.CreateClan);

    internal static Phrase MemberLimitMessage => UiText.MemberLimitReached.Format(MAXPlayerInClan);

    /// <summary>Returns the reason why a clan with this name and tag can't be created, or null if it can.</summary>
    private static Phrase? FindReasonToRefuse(string name, string tag)
    {
        if (name == "") return UiText.ClanNameMissing;
        if (tag == "") return UiText.ClanTagMissing;
        if (!RegexUtils.IsValidClanName(name)) return UiText.InvalidClanName;
        if (!RegexUtils.IsValidClanTag(tag)) return UiText.InvalidClanTag;
        if (!CanAffordClan) return UiText.NewClanPrice;
        if (!VulgarWordList.GetCheckedSentence(name)) return UiText.OffensiveClanName;
        return VulgarWordList.GetCheckedSentence(tag) ? null : UiText.OffensiveClanTag;
    }

    /// <param name="onRefused">Called with the reason if the clan can't be created.</param>
    public static void CreateClan(string name, string tag, Action<Phrase> onRefused)
    {
        onRefused = ChatNotices.WithRefusalSound(onRefused);
        if (IsLocked) ShowLockInfo();
        else if (FindReasonToRefuse(name, tag) is { } problem) onRefused(problem);
        else BackEndManager.Instance?.Clans.Create(name, tag, reply =>
        {
            if (reply == Replies.Ok) PayForClan();
            else onRefused(reply switch
            {
                Replies.ClanNameTaken => UiText.ClanNameIsTaken,
                Replies.ClanTagTaken => UiText.ClanTagIsTaken,
                Replies.LeftClanRecently => UiText.YouLeftClanRecently,
                _ => UiText.ClanNotCreated,
            });
        });
    }

    internal static void PayForClan()
    {
        BackEndManager.Instance?.Wallet.ReportPrice("Create Clan", -CoinCount);
        MenuManager.Instance?.PlayAudioCashRegen();
        Setup(static () =>
        {
            if (!HasClan) return;
            ChatNotices.Show(UiText.YourClanRank.Format(UiText.General), ActualChatPanel.Clan);
            ChatNotices.Show(UiText.ClanCreated, ActualChatPanel.Clan);
        });
    }

    /// <summary>Sends a request to join a clan to its general and its recruiters.</summary>
    /// <param name="onResult">Called with a text that describes the result.</param>
    public static void JoinToClan(ClanItem clan, Action<Phrase> onResult)
    {
        var onRefused = ChatNotices.WithRefusalSound(onResult);
        if (clan.Users.Count >= MAXPlayerInClan) onRefused(UiText.ClanIsFull);
        else BackEndManager.Instance?.Clans.CheckIfCanJoin(ChatManager.OwnName, onRefused, () =>
        {
            foreach (var officer in clan.Users.Where(static user => user.CanISeeNotification))
                SendNote(officer.UserNick, NoteText.JoinRequest, ChatManager.OwnName, LobbyCalls.SendClanRequest);
            onResult(UiText.ClanRequestSent);
        });
    }

    public static void SendClanInvitation(string nick)
    {
        if (Users.Count >= MAXPlayerInClan) ChatNotices.ShowRefusal(MemberLimitMessage);
        else BackEndManager.Instance?.Clans.CheckIfCanJoin(nick, static reason => ChatNotices.ShowRefusal(reason), () =>
        {
            SendNote(nick, NoteText.ClanInvitation, ClanNameString, LobbyCalls.SendClanInvitation);
            ChatNotices.Show(UiText.WasInvitedToClan.Format(nick));
        });
    }

    /// <summary>Sends a notification to a player's inbox. If they are online, their game loads it immediately.</summary>
    /// <param name="lobbyCall">Remote call that announces the notification. It contains two names.</param>
    /// <param name="firstName">The first of the two names in the remote call. By default, this is the receiver's name.</param>
    /// <param name="secondName">The second of the two names in the remote call. By default, this is the name of the player's clan.</param>
    internal static void SendNote(
        string nick, NoteText noteText, string name, LobbyCall lobbyCall, string? firstName = null, string? secondName = null)
    {
        var names = Records.Join(Separator.Field, firstName ?? nick, secondName ?? ClanNameString);
        BackEndManager.Instance?.Players.SendNotification(
            nick, noteText.Code, noteText.FormatText(name), () => ChatManager.Instance?.Call(lobbyCall, names, nick));
    }

    internal static void ShowNotAcceptClanInvitation(string nick) =>
        ChatNotices.Show(UiText.InvitationDeclined.Format(nick), ActualChatPanel.Clan);

    /// <summary>
    /// Tells officers in the clan chat who has joined or left the clan. This is based on the server's list of members, so players can't
    /// fake it.
    /// </summary>
    private static void ReportMemberChanges(IReadOnlyList<ClanUser> previousUsers)
    {
        if (MyUser is not { CanISeeNotification: true }) return;
        var previousNicks = previousUsers.Select(static user => user.UserNick).ToArray();
        var currentNicks = Users.Select(static user => user.UserNick).ToArray();
        // The server sorts members by account, so a member who has changed their name has the same index as before.
        for (var index = 0; previousNicks.Length == currentNicks.Length && index < previousNicks.Length; index++)
        {
            var isRenamed = !currentNicks.Contains(previousNicks[index]) && !previousNicks.Contains(currentNicks[index]);
            if (isRenamed) previousNicks[index] = currentNicks[index];
        }
        foreach (var nick in previousNicks.Except(currentNicks))
            ChatNotices.Show(UiText.PlayerLeftClan.Format(nick), ActualChatPanel.Clan);
        foreach (var nick in currentNicks.Except(previousNicks))
            ChatNotices.Show(UiText.PlayerJoinedClan.Format(nick), ActualChatPanel.Clan);
    }
}
