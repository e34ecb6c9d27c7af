namespace Fenwaith.Content;

/// <summary>
/// The tab for the player's clan, with the chat on the left and the members on the right. Players without a clan can search for a clan or
/// found one.
/// </summary>
internal static class ClanTab
{
    /// <param name="declareWar">Called to open the list of possible opponents.</param>
    public static Node Build(Action declareWar)
    {
        var rules = new VisibilityRules();
        var isInviting = false;
        var members = new ClanMemberList(rules).Build(declareWar, showOtherPlayers: () => isInviting = true);
        var otherPlayers = PlayerList.Build(rules, isForClan: true,
            Buttons.BuildSecondaryButton(UiText.Members, () => isInviting = false, IconSet.Left)).Grow();
        var chat = BuildChat();
        var search = new ClanSearch(rules);
        var creationForm = new ClanCreationForm(rules, search).Build();
        return SocialElements.BuildTab(ActualChatPanel.Clan, rules,
            Layout.Column(rules.ShowIf(HasClan, chat), rules.ShowIf(static () => !HasClan(), search.Build())).With(search.ResultView),
            Layout.Column(
                rules.ShowIf(() => HasClan() && !IsInviting(), members),
                rules.ShowIf(() => HasClan() && IsInviting(), otherPlayers),
                rules.ShowIf(static () => !HasClan(), creationForm)));

        static bool HasClan() => Social.Clan.IsJoined;
        bool IsInviting() => isInviting && ClanMemberList.CanRecruit;
    }

    private static Node BuildChat()
    {
        var nameLabel = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold).WithEllipsis();
        var star = Icons.BuildIcon(IconSet.Star, 22, Theme.Gold);
        var header = Layout.Row().Gap(10).With(new ClanHeader { Text = nameLabel, Star = star }).WithChildren(
            star,
            Layout.Text(nameLabel).Grow(),
            Buttons.BuildSecondaryButton(UiText.ClanRating, static () => BrigadeStatistics.Instatce?.ShowPanel(), IconSet.Trophy,
                height: 42));
        var chat = SocialElements.BuildChat(
            ActualChatPanel.Clan, static () => Social.Clan.Messages, Social.Clan.SendMessage, UiText.WriteToClan);
        return Layout.Column(header, chat).Gap(14).Grow();
    }

    private sealed class ClanHeader : Component
    {
        public required Label Text { get; init; }
        public required Node Star { get; init; }

        public override void OnFrame()
        {
            Text.Text = $"{Social.Clan.Name} [{Social.Clan.Tag}]".TrimStart();
            Star.IsOn = Social.Clan.HasStar;
        }
    }
}
