namespace Fenwaith.Content;

/// <summary>A platoon, two players who go into battle together: whom to invite, the invitation, and who is ready.</summary>
internal static class PlatoonTab
{
    public static Node Build()
    {
        var when = new ShownWhile();
        var chat = SocialParts.Chat(ActualChatPanel.Platoon, static () => PlatoonController.Messages, PlatoonController.SendMessage);
        var view = Kit.Column(
            when.If(static () => PlatoonController.IsInvited, Offer()),
            when.If(IsAlone, SocialParts.Empty(Signs.Friends, Words.NoPlatoon, ActualChatPanel.Platoon)),
            when.If(HasBegun, chat));
        var people = SocialParts.People(Members, out _, static _ => PlatoonController.Leave());
        var members = SocialParts.List(SocialParts.Heading(Words.Platoon), people,
            when.If(static () => PlatoonController.CanPlay, Buttons.Main(Words.Play, Play, Signs.Play)),
            when.If(() => IsMember(isReady: false), Buttons.Main(Words.IAmReady, PlatoonController.ToggleReady, Signs.Check)),
            when.If(() => IsMember(isReady: true), Buttons.Quiet(Words.IsNotReady, PlatoonController.ToggleReady)),
            when.If(HasBegun, Buttons.Quiet(Words.LeavePlatoon, PlatoonController.Leave))).Grow();
        return SocialParts.Tab(ActualChatPanel.Platoon, when, view, Kit.Column(
            when.If(static () => !IsAlone(), members),
            when.If(IsAlone, PeopleList.Build(when).Grow())));

        static void Play() => ChatManager.Instance?.OnClickMakeTeamPlay();
    }

    private static bool IsAlone() => PlatoonController.PlatoonFriendName == "";

    /// <summary>Whether the player has joined a platoon or invited somebody.</summary>
    private static bool HasBegun() => PlatoonController.IsInPlatoon || PlatoonController.IsMaster;

    private static bool IsMember(bool isReady) => PlatoonController.IsInPlatoon && PlatoonController.IsReady == isReady;

    /// <summary>The invitation to a platoon that the player has received.</summary>
    private static Node Offer()
    {
        var ring = new Plate { Radius = 46, Color = Theme.Action.Fade(0.17f) };
        var offer = Kit.Column().Gap(18).Across(0).Along(0).Grow().Named("Offer").And(
            Kit.Middle(92, Parts.Sign(Signs.Friends, 50, Theme.Action)).With(ring),
            Kit.Lines(out var inviting, Theme.Title).Wide(500),
            Kit.Text(Words.PlatoonReason, color: Theme.Soft),
            Dialogs.Answers(
                Buttons.Answer(Words.Decline, PlatoonController.Leave),
                Buttons.MainAnswer(Words.Join, PlatoonController.Accept)).Wide(430).WhenSeen());
        inviting.Weight = FontWeight.SemiBold;
        return offer.With(new Invitation { Text = inviting });
    }

    private static IEnumerable<UserInfo> Members()
    {
        if (PlatoonController.PlatoonFriendName is not { Length: > 0 } mate) yield break;
        var isTogether = PlatoonController.IsInPlatoon;
        if (isTogether) yield return new(UserSettings.Instance.PlayerName, StaticIdentifiers.ONLINE, Ready(PlatoonController.IsReady));
        yield return UserInfo.Of(mate) with { Note = StateOfMate(), IsWaiting = !isTogether, CanBeDenied = !isTogether };
    }

    private static Phrase StateOfMate()
    {
        if (!PlatoonController.IsSynchro) return Words.IsComingBack;
        if (PlatoonController.IsInPlatoon) return Ready(PlatoonController.IsFriendReady);
        return PlatoonController.IsInvited ? Words.InvitesYou : Words.IsInvited;
    }

    private static Phrase Ready(bool isReady) => isReady ? Words.IsReady : Words.IsNotReady;

    private sealed class Invitation : Component
    {
        public required Label Text { get; init; }
        public override void Frame() => Text.Text = Words.InvitesToPlatoon.With(PlayerName.Shown(PlatoonController.PlatoonFriendName));
    }
}
