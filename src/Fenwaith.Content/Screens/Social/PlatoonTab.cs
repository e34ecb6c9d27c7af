namespace Fenwaith.Content;

/// <summary>Two players who go into battle together: whom to invite, the invitation, and then who is ready.</summary>
internal static class PlatoonTab
{
    public static Node Build()
    {
        var when = new ShownWhile();
        var inviting = Frames.Text("", Theme.Title, weight: FontWeight.SemiBold).Wrapped();
        var offer = Kit.Column(
            Kit.Middle(92, Parts.Sign(Signs.Friends, 50, Theme.Action)).With(new Plate { Radius = 46, Color = Theme.Action.Fade(0.17f) }), Kit.Text(inviting).Wide(500), Kit.Text(Words.PlatoonReason, color: Theme.Soft),
            Dialogs.Answers(
                Buttons.Quiet(Words.Decline, PlatoonController.Leave, height: Buttons.AnswerHeight),
                Buttons.Main(Words.Join, PlatoonController.Accept, height: Buttons.AnswerHeight)).Wide(430).WhenSeen())
            .Gap(18).Across(0).Along(0).Grow().With(new Invitation { Text = inviting }).Named("Offer");
        var view = Kit.Column(
            when.If(static () => PlatoonController.IsInvited, offer),
            when.If(IsAlone, SocialParts.Empty(Signs.Friends, Words.NoPlatoon, ActualChatPanel.Platoon)),
            when.If(static () => PlatoonController.IsInPlatoon || PlatoonController.IsMaster, SocialParts.Chat(ActualChatPanel.Platoon, static () => PlatoonController.Messages, PlatoonController.SendMessage)));
        var people = SocialParts.People(Members, out _, static _ => PlatoonController.Leave());
        var members = SocialParts.List(SocialParts.Heading(Words.Platoon), people,
            when.If(static () => PlatoonController.CanPlay, Buttons.Main(Words.Play, static () => ChatManager.Instance?.OnClickMakeTeamPlay(), Signs.Play)),
            when.If(static () => PlatoonController.IsInPlatoon && !PlatoonController.IsReady, Buttons.Main(Words.IAmReady, PlatoonController.ToggleReady, Signs.Check)),
            when.If(static () => PlatoonController.IsInPlatoon && PlatoonController.IsReady, Buttons.Quiet(Words.IsNotReady, PlatoonController.ToggleReady)),
            when.If(static () => PlatoonController.IsInPlatoon || PlatoonController.IsMaster, Buttons.Quiet(Words.LeavePlatoon, PlatoonController.Leave))).Grow();
        return SocialParts.Tab(ActualChatPanel.Platoon, when, view, Kit.Column(when.If(static () => !IsAlone(), members), when.If(IsAlone, PeopleList.Build(when).Grow())));
    }

    private static bool IsAlone() => PlatoonController.PlatoonFriendName == "";

    private static IEnumerable<UserInfo> Members()
    {
        if (PlatoonController.PlatoonFriendName is not { Length: > 0 } mate) yield break;
        if (PlatoonController.IsInPlatoon) yield return new(UserSettings.Instance.PlayerName, StaticIdentifiers.ONLINE, Ready(PlatoonController.IsReady));
        var note = !PlatoonController.IsSynchro ? Words.IsComingBack : PlatoonController.IsInPlatoon ? Ready(PlatoonController.IsFriendReady) : PlatoonController.IsInvited ? Words.InvitesYou : Words.IsInvited;
        yield return UserInfo.Of(mate) with { Note = note, IsWaiting = !PlatoonController.IsInPlatoon, CanBeDenied = !PlatoonController.IsInPlatoon };

        static Phrase Ready(bool isReady) => isReady ? Words.IsReady : Words.IsNotReady;
    }

    private sealed class Invitation : Component
    {
        public required Label Text { get; init; }
        public override void Frame() => Text.Text = Words.InvitesToPlatoon.With(PlayerName.Shown(PlatoonController.PlatoonFriendName));
    }
}
