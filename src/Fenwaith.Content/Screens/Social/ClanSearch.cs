namespace Fenwaith.Content;

/// <summary>A search for clans, with a button that asks to join the selected one.</summary>
internal sealed class ClanSearch
{
    private readonly ClanRecruiting _recruiting;
    private readonly TextEntry _searchEntry = new() { MaxLength = TextRules.MaxClanNameLength };
    private readonly UserList _list;
    private IReadOnlyList<ClanItem> _results = [];

    public ClanSearch(PlayerClan ownClan, ClanRecruiting recruiting)
    {
        _recruiting = recruiting;
        MessageView = new()
        {
            Clan = ownClan,
            InfoText = Labels.CreateLabel("", color: Theme.Gold, alignment: Alignment.Start).WithWrapping(),
        };
        _list = CreateClanList(() => _results);
    }

    /// <summary>Shows the result of a search, or of a request to join a clan.</summary>
    public ClanInfo MessageView { get; }

    public bool HasSelection => _list.HasSelection;
    private bool HasMessage => MessageView.InfoText.Text != "";

    public Node Build(VisibilityRules rules) => Layout.Column().Gap(14).Grow().WithChildren(
        SocialElements.BuildHeading(UiText.FindClan),
        TextFields.BuildFieldWithButton(_searchEntry, UiText.ClanNameOrEmpty, IconSet.Search, Search),
        rules.ShowIf(() => _results.Count > 0, _list.Node),
        rules.ShowIf(() => _results.Count == 0 && !HasMessage, TabHints.Build(IconSet.Clan, UiText.ClanDescription)),
        rules.ShowIf(() => HasMessage, Layout.Text(MessageView.InfoText)),
        rules.ShowIf(() => HasSelection, Buttons.BuildPrimaryButton(UiText.AskToJoin, AskToJoin)));

    private void Search()
    {
        var name = _searchEntry.Text.Trim();
        _recruiting.FindClans(name, clans =>
        {
            _results = clans;
            var notFoundText = name == "" ? UiText.NoClansYet : UiText.ClanNotFound;
            ShowMessage(clans.Count == 0 ? notFoundText : "");
        });
    }

    private void AskToJoin()
    {
        if (FindSelected(_list, _results) is { } clan) _recruiting.AskToJoin(clan, result => ShowMessage(result));
    }

    private void ShowMessage(string text) => MessageView.ShowInfoText(text, Theme.BodyFontSize);

    /// <summary>A list of clans with the number of their members. It looks like a list of players who are online.</summary>
    public static UserList CreateClanList(Func<IReadOnlyList<ClanItem>> getClans)
    {
        return SocialElements.CreatePlayerList(() => getClans().Select(CreateRow));

        static UserInfo CreateRow(ClanItem clan)
        {
            var memberCount = Phrase.FromText($"{clan.Users.Count} / {ClanRoles.MaxMembers}");
            return new(GetTitle(clan), StaticIdentifiers.ONLINE, memberCount);
        }
    }

    /// <summary>Returns the selected clan. It may be missing, because another search has replaced the results.</summary>
    public static ClanItem? FindSelected(UserList list, IReadOnlyList<ClanItem> clans) =>
        clans.FirstOrDefault(clan => GetTitle(clan) == list.SelectedUser);

    private static string GetTitle(ClanItem clan) => $"{clan.Name} [{clan.Tag}]";
}
