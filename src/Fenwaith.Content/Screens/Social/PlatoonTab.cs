namespace Fenwaith.Content;

/// <summary>
/// The tab for platoons, in which two players go into battle together. It shows players to invite, an invitation that the player has
/// received, or the members of the platoon and whether they are ready.
/// </summary>
internal static class PlatoonTab
{
    /// <summary>How far the player and a teammate have come with their platoon.</summary>
    private enum PlatoonState
    {
        /// <summary>There is no teammate yet.</summary>
        Alone,
        /// <summary>The player hasn't answered a teammate's invitation yet.</summary>
        Invited,
        /// <summary>A teammate hasn't answered the player's invitation yet.</summary>
        Inviting,
        Joined,
    }

    private static PlatoonState State
    {
        get
        {
            if (PlatoonController.PlatoonFriendName == "") return PlatoonState.Alone;
            if (PlatoonController.IsInPlatoon) return PlatoonState.Joined;
            return PlatoonController.IsInvited ? PlatoonState.Invited : PlatoonState.Inviting;
        }
    }

    public static Node Build()
    {
        var rules = new VisibilityRules();
        var chat = SocialElements.BuildChat(ActualChatPanel.Platoon, static () => PlatoonController.Messages,
            PlatoonController.SendMessage);
        var view = Layout.Column(
            rules.ShowIf(static () => State == PlatoonState.Invited, BuildInvitation()),
            rules.ShowIf(IsAlone, SocialElements.BuildHint(IconSet.Friends, UiText.NoPlatoonYet, ActualChatPanel.Platoon)),
            rules.ShowIf(IsJoinedOrInviting, chat));
        var playerList = SocialElements.CreatePlayerList(GetMembers, static _ => PlatoonController.LeavePlatoon());
        var members = SocialElements.BuildList(SocialElements.BuildHeading(UiText.Platoon), playerList.Node,
            rules.ShowIf(static () => PlatoonController.CanPlay, Buttons.BuildPrimaryButton(UiText.Play, StartTeamBattle, IconSet.Play)),
            rules.ShowIf(static () => State == PlatoonState.Joined && !PlatoonController.IsReady,
                Buttons.BuildPrimaryButton(UiText.IAmReady, PlatoonController.ToggleReady, IconSet.Check)),
            rules.ShowIf(static () => State == PlatoonState.Joined && PlatoonController.IsReady,
                Buttons.BuildSecondaryButton(UiText.IsNotReady, PlatoonController.ToggleReady)),
            rules.ShowIf(IsJoinedOrInviting, Buttons.BuildSecondaryButton(UiText.LeavePlatoon, PlatoonController.LeavePlatoon))).Grow();
        return SocialElements.BuildTab(ActualChatPanel.Platoon, rules, view, Layout.Column(
            rules.ShowIf(static () => !IsAlone(), members),
            rules.ShowIf(IsAlone, PlayerList.Build(rules).Grow())));

        static bool IsAlone() => State == PlatoonState.Alone;
        static bool IsJoinedOrInviting() => State is PlatoonState.Joined or PlatoonState.Inviting;
        static void StartTeamBattle() => ChatManager.Instance?.OnClickMakeTeamPlay();
    }

    /// <summary>The invitation to a platoon that the player has received.</summary>
    private static Node BuildInvitation()
    {
        var background = new RoundedPanel { Radius = 46, Color = Theme.PrimaryColor.Fade(0.17f) };
        var label = Frames.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.SemiBold).WithWrapping();
        return Layout.Column().Gap(18).CrossAlign(0).Align(0).Grow().Named("Offer").WithChildren(
            Layout.CentreInSquare(92, UiElements.BuildIcon(IconSet.Friends, 50, Theme.PrimaryColor)).With(background),
            Layout.Text(label).Width(500),
            Layout.Text(UiText.PlatoonDescription, color: Theme.MutedText),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Decline, PlatoonController.LeavePlatoon),
                Buttons.BuildPrimaryAnswerButton(UiText.Join, PlatoonController.AcceptInvitation)).Width(430).BlockEarlyClicks())
            .With(new InvitationText { Text = label });
    }

    private static IEnumerable<UserInfo> GetMembers()
    {
        var state = State;
        if (state == PlatoonState.Alone) yield break;
        var hasJoined = state == PlatoonState.Joined;
        if (hasJoined)
            yield return new(UserSettings.Instance.PlayerName, StaticIdentifiers.ONLINE, GetReadyText(PlatoonController.IsReady));
        yield return UserInfo.Create(PlatoonController.PlatoonFriendName) with
        {
            Remark = PlatoonController.IsSynchro ? GetTeammateStatus(state) : UiText.FriendIsReturning,
            IsWaiting = !hasJoined,
            HasEndButton = !hasJoined,
        };
    }

    private static Phrase GetTeammateStatus(PlatoonState state) => state switch
    {
        PlatoonState.Joined => GetReadyText(PlatoonController.IsTeammateReady),
        PlatoonState.Invited => UiText.FriendInvitesYou,
        _ => UiText.FriendIsInvited,
    };

    private static Phrase GetReadyText(bool isReady) => isReady ? UiText.IsReady : UiText.IsNotReady;

    private sealed class InvitationText : Component
    {
        public required Label Text { get; init; }
        public override void OnFrame() =>
            Text.Text = UiText.PlayerInvitesToPlatoon.Format(PlayerName.EscapeMarkup(PlatoonController.PlatoonFriendName));
    }
}
