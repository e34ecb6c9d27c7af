namespace Fenwaith.Content;

/// <summary>
/// The tab for platoons, in which two players go into battle together. It shows players to invite, an invitation that the player has
/// received, or the members of the platoon and whether they are ready.
/// </summary>
internal static class PlatoonTab
{
    private static Platoon Platoon => Social.Platoon;

    public static Node Build()
    {
        var rules = new VisibilityRules();
        var chat = SocialElements.BuildChat(ActualChatPanel.Platoon, static () => Platoon.Messages, Platoon.SendMessage);
        var view = Layout.Column(
            rules.ShowIf(static () => Platoon.State.Stage == PlatoonStage.Invited, BuildInvitation()),
            rules.ShowIf(IsAlone, SocialElements.BuildHint(IconSet.Friends, UiText.NoPlatoonYet, ActualChatPanel.Platoon)),
            rules.ShowIf(HasJoinedOrInvited, chat));
        var playerList = SocialElements.CreatePlayerList(GetMembers, static _ => Platoon.Leave());
        var members = SocialElements.BuildList(SocialElements.BuildHeading(UiText.Platoon), playerList.Node,
            rules.ShowIf(static () => Platoon.State.CanPlay, Buttons.BuildPrimaryButton(UiText.Play, StartTeamBattle, IconSet.Play)),
            rules.ShowIf(static () => Platoon.State is { IsInPlatoon: true, IsReady: false },
                Buttons.BuildPrimaryButton(UiText.IAmReady, Platoon.ToggleReady, IconSet.Check)),
            rules.ShowIf(static () => Platoon.State is { IsInPlatoon: true, IsReady: true },
                Buttons.BuildSecondaryButton(UiText.IsNotReady, Platoon.ToggleReady)),
            rules.ShowIf(HasJoinedOrInvited, Buttons.BuildSecondaryButton(UiText.LeavePlatoon, Platoon.Leave))).Grow();
        return SocialElements.BuildTab(ActualChatPanel.Platoon, rules, view, Layout.Column(
            rules.ShowIf(static () => !IsAlone(), members),
            rules.ShowIf(IsAlone, PlayerList.Build(rules).Grow())));

        static bool IsAlone() => Platoon.State.Stage == PlatoonStage.Alone;
        static bool HasJoinedOrInvited() => Platoon.State.Stage is not (PlatoonStage.Alone or PlatoonStage.Invited);
        static void StartTeamBattle() => ChatManager.Instance?.OnClickMakeTeamPlay();
    }

    /// <summary>The invitation to a platoon that the player has received.</summary>
    private static Node BuildInvitation()
    {
        var background = new RoundedPanel { Radius = 46, Color = Theme.PrimaryColor.Fade(0.17f) };
        var label = Labels.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.SemiBold).WithWrapping();
        return Layout.Column().Gap(18).CentreChildren().Grow().Named("Offer").WithChildren(
            Layout.CentreInSquare(92, Icons.BuildIcon(IconSet.Friends, 50, Theme.PrimaryColor)).With(background),
            Layout.Text(label).Width(500),
            Layout.Text(UiText.PlatoonDescription, color: Theme.MutedText),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Decline, Platoon.Leave),
                Buttons.BuildPrimaryAnswerButton(UiText.Join, Social.PlatoonInvitations.Accept)).Width(430).BlockEarlyClicks())
            .With(new InvitationText { Text = label });
    }

    /// <summary>The player and their teammate. While an invitation is unanswered, only the other player.</summary>
    private static IEnumerable<UserInfo> GetMembers()
    {
        var state = Platoon.State;
        if (state.Stage == PlatoonStage.Alone) yield break;
        if (state.IsInPlatoon)
            yield return new(UserSettings.Instance.PlayerName, StaticIdentifiers.ONLINE, GetReadyText(state.IsReady));
        yield return UserInfo.Create(Platoon.TeammateNick) with
        {
            Remark = GetTeammateStatus(state),
            IsWaiting = !state.IsInPlatoon,
            HasEndButton = !state.IsInPlatoon,
        };
    }

    private static Phrase GetTeammateStatus(PlatoonState state) => state.Stage switch
    {
        PlatoonStage.Invited => UiText.FriendInvitesYou,
        PlatoonStage.Inviting => UiText.FriendIsInvited,
        PlatoonStage.Separated => UiText.FriendIsReturning,
        _ => GetReadyText(state.IsTeammateReady),
    };

    private static Phrase GetReadyText(bool isReady) => isReady ? UiText.IsReady : UiText.IsNotReady;

    private sealed class InvitationText : Component
    {
        public required Label Text { get; init; }
        public override void OnFrame() => Text.Text = UiText.PlayerInvitesToPlatoon.Format(PlayerName.EscapeMarkup(Platoon.TeammateNick));
    }
}
