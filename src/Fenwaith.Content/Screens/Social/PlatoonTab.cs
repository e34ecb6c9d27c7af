namespace Fenwaith.Content;

/// <summary>
/// The tab for platoons, in which two players go into battle together. It shows players to invite, an invitation that the player has
/// received, or the members of the platoon and whether they are ready.
/// </summary>
internal static class PlatoonTab
{
    public static Node Build()
    {
        var when = new VisibilityRules();
        var chat = SocialParts.Chat(ActualChatPanel.Platoon, static () => PlatoonController.Messages, PlatoonController.SendMessage);
        var view = Kit.Column(
            when.If(static () => PlatoonController.IsInvited, InvitationPanel()),
            when.If(HasNoMate, SocialParts.Hint(IconSet.Friends, Words.NoPlatoon, ActualChatPanel.Platoon)),
            when.If(HasJoinedOrInvited, chat));
        var people = SocialParts.PlayerList(Members, out _, static _ => PlatoonController.Leave());
        var members = SocialParts.List(SocialParts.Heading(Words.Platoon), people,
            when.If(static () => PlatoonController.CanPlay, Buttons.Main(Words.Play, Play, IconSet.Play)),
            when.If(() => IsMember(isReady: false), Buttons.Main(Words.IAmReady, PlatoonController.ToggleReady, IconSet.Check)),
            when.If(() => IsMember(isReady: true), Buttons.Secondary(Words.IsNotReady, PlatoonController.ToggleReady)),
            when.If(HasJoinedOrInvited, Buttons.Secondary(Words.LeavePlatoon, PlatoonController.Leave))).Grow();
        return SocialParts.Tab(ActualChatPanel.Platoon, when, view, Kit.Column(
            when.If(static () => !HasNoMate(), members),
            when.If(HasNoMate, PlayerList.Build(when).Grow())));

        static void Play() => ChatManager.Instance?.OnClickMakeTeamPlay();
    }

    private static bool HasNoMate() => PlatoonController.PlatoonFriendName == "";

    /// <summary>Whether the player has joined a platoon or invited another player.</summary>
    private static bool HasJoinedOrInvited() => PlatoonController.IsInPlatoon || PlatoonController.IsMaster;

    private static bool IsMember(bool isReady) => PlatoonController.IsInPlatoon && PlatoonController.IsReady == isReady;

    /// <summary>The invitation to a platoon that the player has received.</summary>
    private static Node InvitationPanel()
    {
        var ring = new RoundBox { Radius = 46, Color = Theme.Action.Fade(0.17f) };
        var offer = Kit.Column().Gap(18).CrossAlign(0).Align(0).Grow().Named("Offer").And(
            Kit.Middle(92, Parts.Icon(IconSet.Friends, 50, Theme.Action)).With(ring),
            Kit.Lines(out var inviting, Theme.Title).Width(500),
            Kit.Text(Words.PlatoonReason, color: Theme.Soft),
            Dialogs.Answers(
                Buttons.Answer(Words.Decline, PlatoonController.Leave),
                Buttons.MainAnswer(Words.Join, PlatoonController.Accept)).Width(430).EnabledOnceSeen());
        inviting.Weight = FontWeight.SemiBold;
        return offer.With(new Invitation { Text = inviting });
    }

    private static IEnumerable<UserInfo> Members()
    {
        if (PlatoonController.PlatoonFriendName is not { Length: > 0 } mate) yield break;
        var isTogether = PlatoonController.IsInPlatoon;
        if (isTogether)
            yield return new(UserSettings.Instance.PlayerName, StaticIdentifiers.ONLINE, Ready(PlatoonController.IsReady));
        yield return UserInfo.Of(mate) with { Note = GetMateStatus(), IsWaiting = !isTogether, CanBeDenied = !isTogether };
    }

    private static Phrase GetMateStatus()
    {
        if (!PlatoonController.IsSynchro) return Words.IsComingBack;
        if (PlatoonController.IsInPlatoon) return Ready(PlatoonController.IsFriendReady);
        return PlatoonController.IsInvited ? Words.InvitesYou : Words.IsInvited;
    }

    private static Phrase Ready(bool isReady) => isReady ? Words.IsReady : Words.IsNotReady;

    private sealed class Invitation : Component
    {
        public required Label Text { get; init; }
        public override void Frame() =>
            Text.Text = Words.InvitesToPlatoon.With(PlayerName.EscapeMarkup(PlatoonController.PlatoonFriendName));
    }
}
