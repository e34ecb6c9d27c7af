namespace Fenwaith.Content;

/// <summary>The tab for the player's clan. Players without a clan can search for one or found one.</summary>
internal sealed class ClanTab(PlayerClan clan)
{
    private bool _wantsToInvite;

    public required ClanMemberList Members { get; init; }

    public required PlayerList OtherPlayers { get; init; }
    public required ClanSearch Search { get; init; }
    public required ClanCreationForm CreationForm { get; init; }

    /// <summary>Whether players are shown who aren't in the clan yet, instead of its members.</summary>
    private bool IsInviting => _wantsToInvite && Members.CanRecruit;

    public Node Build(Action declareWar)
    {
        var rules = new VisibilityRules();
        var members = Members.Build(rules, declareWar, showOtherPlayers: () => _wantsToInvite = true);
        var membersButton = Buttons.BuildSecondaryButton(UiText.Members, () => _wantsToInvite = false, IconSet.Left);
        return SocialElements.BuildTab(ChatTab.Clan, rules,
            Layout.Column(
                rules.ShowIf(() => clan.IsJoined, BuildChat()),
                rules.ShowIf(() => !clan.IsJoined, Search.Build(rules))).With(Search.MessageView),
            Layout.Column(
                rules.ShowIf(() => clan.IsJoined && !IsInviting, members),
                rules.ShowIf(() => clan.IsJoined && IsInviting, OtherPlayers.Build(rules, membersButton).Grow()),
                rules.ShowIf(() => !clan.IsJoined, CreationForm.Build(rules))));
    }

    private Node BuildChat()
    {
        var nameLabel = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold).WithEllipsis();
        var star = Icons.BuildIcon(IconSet.Star, 22, Theme.Gold);
        var header = Layout.Row().Gap(10).With(new ClanHeader { Clan = clan, Text = nameLabel, Star = star }).WithChildren(
            star,
            Layout.Text(nameLabel).Grow(),
            Buttons.BuildSecondaryButton(UiText.ClanRating, static () => ClanRatingPage.Instance?.Open(), IconSet.Trophy,
                height: 42));
        var chat = ChatBox.Build(ChatTab.Clan, () => clan.Messages, clan.SendMessage, UiText.WriteToClan);
        return Layout.Column(header, chat).Gap(14).Grow();
    }

    private sealed class ClanHeader : Component
    {
        public required PlayerClan Clan { get; init; }
        public required Label Text { get; init; }
        public required Node Star { get; init; }

        public override void OnFrame()
        {
            Text.Text = $"{Clan.Name} [{Clan.Tag}]".TrimStart();
            Star.IsOn = Clan.HasStar;
        }
    }
}
