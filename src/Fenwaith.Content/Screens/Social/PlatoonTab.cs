namespace Fenwaith.Content;

/// <summary>
/// The tab for platoons, in which two players go into battle together. It shows players to invite, an invitation that the player has
/// received, or the members of the platoon and whether they are ready.
/// </summary>
internal static class PlatoonTab
{
    public static Node Build()
    {
        var rules = new VisibilityRules();
        var chat = SocialElements.BuildChat(ActualChatPanel.Platoon, static () => PlatoonController.Messages,
            PlatoonController.SendMessage);
        var view = Layout.Column(
            rules.ShowIf(static () => PlatoonController.IsInvited, BuildInvitation()),
            rules.ShowIf(HasNoTeammate, SocialElements.BuildHint(IconSet.Friends, UiText.NoPlatoonYet, ActualChatPanel.Platoon)),
            rules.ShowIf(HasJoinedOrInvited, chat));
        var playerList = SocialElements.BuildPlayerList(GetMembers, out _, static _ => PlatoonController.LeavePlatoon());
        var members = SocialElements.BuildList(SocialElements.BuildHeading(UiText.Platoon), playerList,
            rules.ShowIf(static () => PlatoonController.CanPlay, Buttons.BuildPrimaryButton(UiText.Play, StartTeamBattle, IconSet.Play)),
            rules.ShowIf(() => IsMember(isReady: false),
                Buttons.BuildPrimaryButton(UiText.IAmReady, PlatoonController.ToggleReady, IconSet.Check)),
            rules.ShowIf(() => IsMember(isReady: true), Buttons.BuildSecondaryButton(UiText.IsNotReady, PlatoonController.ToggleReady)),
            rules.ShowIf(HasJoinedOrInvited, Buttons.BuildSecondaryButton(UiText.LeavePlatoon, PlatoonController.LeavePlatoon))).Grow();
        return SocialElements.BuildTab(ActualChatPanel.Platoon, rules, view, Layout.Column(
            rules.ShowIf(static () => !HasNoTeammate(), members),
            rules.ShowIf(HasNoTeammate, PlayerList.Build(rules).Grow())));

        static void StartTeamBattle() => ChatManager.Instance?.OnClickMakeTeamPlay();
    }

    private static bool HasNoTeammate() => PlatoonController.PlatoonFriendName == "";

    /// <summary>Whether the player has joined a platoon or invited another player.</summary>
    private static bool HasJoinedOrInvited() => PlatoonController.IsInPlatoon || PlatoonController.IsMaster;

    private static bool IsMember(bool isReady) => PlatoonController.IsInPlatoon && PlatoonController.IsReady == isReady;

    /// <summary>The invitation to a platoon that the player has received.</summary>
    private static Node BuildInvitation()
    {
        var background = new RoundedPanel { Radius = 46, Color = Theme.PrimaryColor.Fade(0.17f) };
        var panel = Layout.Column().Gap(18).CrossAlign(0).Align(0).Grow().Named("Offer").WithChildren(
            Layout.CentreInSquare(92, UiElements.BuildIcon(IconSet.Friends, 50, Theme.PrimaryColor)).With(background),
            Layout.BuildWrappedText(out var label, Theme.TitleFontSize).Width(500),
            Layout.Text(UiText.PlatoonDescription, color: Theme.MutedText),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Decline, PlatoonController.LeavePlatoon),
                Buttons.BuildPrimaryAnswerButton(UiText.Join, PlatoonController.AcceptInvitation)).Width(430).BlockEarlyClicks());
        label.Weight = FontWeight.SemiBold;
        return panel.With(new InvitationText { Text = label });
    }

    private static IEnumerable<UserInfo> GetMembers()
    {
        if (PlatoonController.PlatoonFriendName is not { Length: > 0 } teammate) yield break;
        var isInPlatoon = PlatoonController.IsInPlatoon;
        if (isInPlatoon)
            yield return new(UserSettings.Instance.PlayerName, StaticIdentifiers.ONLINE, GetReadyText(PlatoonController.IsReady));
        yield return UserInfo.Create(teammate) with { Remark = GetTeammateStatus(), IsWaiting = !isInPlatoon, HasEndButton = !isInPlatoon };
    }

    private static Phrase GetTeammateStatus()
    {
        if (!PlatoonController.IsSynchro) return UiText.FriendIsReturning;
        if (PlatoonController.IsInPlatoon) return GetReadyText(PlatoonController.IsTeammateReady);
        return PlatoonController.IsInvited ? UiText.FriendInvitesYou : UiText.FriendIsInvited;
    }

    private static Phrase GetReadyText(bool isReady) => isReady ? UiText.IsReady : UiText.IsNotReady;

    private sealed class InvitationText : Component
    {
        public required Label Text { get; init; }
        public override void OnFrame() =>
            Text.Text = UiText.PlayerInvitesToPlatoon.Format(PlayerName.EscapeMarkup(PlatoonController.PlatoonFriendName));
    }
}
