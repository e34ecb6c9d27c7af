namespace Fenwaith.Content;

/// <summary>The tab for platoons of two players: whom to invite, a received invitation, or whether both are ready.</summary>
internal sealed class PlatoonTab(
    Platoon platoon, PlatoonReadiness readiness, PlatoonInvitations invitations, UserSettings profile)
{
    private bool IsAlone => platoon.State.Stage == PlatoonStage.Alone;
    private bool IsInvited => platoon.State.Stage == PlatoonStage.Invited;

    /// <summary>Whether the player is in a platoon, or has invited somebody to one.</summary>
    private bool HasPlatoon => !IsAlone && !IsInvited;

    public Node Build(PlayerList players, Action startBattle)
    {
        var rules = new VisibilityRules();
        var chat = ChatBox.Build(ChatTab.Platoon, () => platoon.Chat.Messages, platoon.Chat.Send);
        var view = Layout.Column(
            rules.ShowIf(() => IsInvited, BuildInvitation()),
            rules.ShowIf(() => IsAlone, TabHints.BuildWithNotices(IconSet.Friends, UiText.NoPlatoonYet, ChatTab.Platoon)),
            rules.ShowIf(() => HasPlatoon, chat));
        return SocialElements.BuildTab(ChatTab.Platoon, rules, view, Layout.Column(
            rules.ShowIf(() => !IsAlone, BuildMembers(rules, startBattle)),
            rules.ShowIf(() => IsAlone, players.Build(rules).Grow())));
    }

    private Node BuildInvitation()
    {
        var background = new RoundedPanel { Radius = 46, Color = Theme.PrimaryColor.Fade(0.17f) };
        var label = Labels.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.SemiBold).WithWrapping();
        var answers = Dialogs.BuildAnswerButtons(
            Buttons.BuildAnswerButton(UiText.Decline, platoon.Leave),
            Buttons.BuildPrimaryAnswerButton(UiText.Join, invitations.Accept));
        return Layout.Column().Gap(18).CentreChildren().Grow().Named("Offer").WithChildren(
            Layout.CentreInSquare(92, Icons.BuildIcon(IconSet.Friends, 50, Theme.PrimaryColor)).With(background),
            Layout.Text(label).Width(500),
            Layout.Text(UiText.PlatoonDescription, color: Theme.MutedText),
            answers.Width(430).BlockEarlyClicks())
            .With(new InvitationText { Platoon = platoon, Text = label });
    }

    private Node BuildMembers(VisibilityRules rules, Action startBattle)
    {
        var list = SocialElements.CreatePlayerList(GetMembers, onRemoved: _ => platoon.Leave());
        return SocialElements.BuildList(SocialElements.BuildHeading(UiText.Platoon), list.Node,
            rules.ShowIf(() => platoon.State.CanPlay, Buttons.BuildPrimaryButton(UiText.Play, startBattle, IconSet.Play)),
            rules.ShowIf(() => platoon.State is { IsInPlatoon: true, IsReady: false },
                Buttons.BuildPrimaryButton(UiText.IAmReady, readiness.Toggle, IconSet.Check)),
            rules.ShowIf(() => platoon.State is { IsInPlatoon: true, IsReady: true },
                Buttons.BuildSecondaryButton(UiText.IsNotReady, readiness.Toggle)),
            rules.ShowIf(() => HasPlatoon, Buttons.BuildSecondaryButton(UiText.LeavePlatoon, platoon.Leave))).Grow();
    }

    /// <summary>The player and their teammate. While an invitation is unanswered, only the other player.</summary>
    private IEnumerable<UserInfo> GetMembers()
    {
        var state = platoon.State;
        if (state.Stage == PlatoonStage.Alone) yield break;
        if (state.IsInPlatoon) yield return new(profile.PlayerName, StaticIdentifiers.ONLINE, GetReadyText(state.IsReady));
        yield return UserInfo.Create(platoon.TeammateNick) with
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

    /// <summary>Shows who has invited the player, which can change while the tab is open.</summary>
    private sealed class InvitationText : Component
    {
        public required Platoon Platoon { get; init; }
        public required Label Text { get; init; }
        public override void OnFrame() => Text.Text = UiText.PlayerInvitesToPlatoon.Format(PlayerName.EscapeMarkup(Platoon.TeammateNick));
    }
}
