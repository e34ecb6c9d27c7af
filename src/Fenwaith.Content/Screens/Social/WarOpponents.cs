namespace Fenwaith.Content;

/// <summary>The clans that can be challenged: those that are free, or those that match a name.</summary>
internal sealed class WarOpponents
{
    private readonly PlayerClan _clan;
    private readonly WarSchedule _wars;
    private readonly WarDeclaration _declaration;
    private readonly TextEntry _searchEntry = new() { MaxLength = TextRules.MaxClanNameLength };
    private readonly Label _errorLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.Gold, Alignment.Start).WithWrapping();
    private readonly UserList _list;
    private readonly OpponentSearch _search;

    public WarOpponents(PlayerClan clan, WarSchedule wars, WarDeclaration declaration)
    {
        _clan = clan;
        _wars = wars;
        _declaration = declaration;
        _list = ClanSearch.CreateClanList(() => Clans);
        _search = new(declaration);
        _searchEntry.Edited = () =>
        {
            if (_searchEntry.Text == "") Search(); // clearing the search field lists all free clans again
        };
    }

    public bool CanDeclareWar => _clan.OwnMember is { CanManageWars: true } && _wars.UndecidedWar == null;

    private IReadOnlyList<ClanItem> Clans => _declaration.Opponents;

    public Node Build(VisibilityRules rules) => Layout.Column().Gap(14).Grow().Named("Opponents").WithChildren(
        TextFields.BuildFieldWithButton(_searchEntry, UiText.ClanName, IconSet.Search, Search),
        // The search is repeated while this hint is visible.
        rules.ShowIf(() => Clans.Count == 0 && !_search.IsFilteredByName, TabHints.Build(IconSet.Clan, UiText.NoOpponents).With(_search)),
        rules.ShowIf(() => Clans.Count == 0 && _search.IsFilteredByName, TabHints.Build(IconSet.Clan, UiText.ClanNotFound)),
        rules.ShowIf(() => Clans.Count > 0, _list.Node),
        rules.ShowIf(() => _errorLabel.Text != "", Layout.Text(_errorLabel)),
        rules.ShowIf(() => _list.HasSelection,
            Buttons.BuildPrimaryButton(UiText.DeclareWar, DeclareWar, IconSet.Flag).BlockEarlyClicks()));

    public void Search()
    {
        _errorLabel.Text = "";
        _search.Search(_searchEntry.Text.Trim());
    }

    private void DeclareWar()
    {
        if (ClanSearch.FindSelected(_list, Clans) is { } enemy)
            _declaration.Declare(enemy, onRefused: reason => _errorLabel.Text = reason);
    }

    /// <summary>Searches for clans. While its node is visible, it repeats the search for free ones.</summary>
    private sealed class OpponentSearch(WarDeclaration declaration) : Component
    {
        private const string AllFreeClans = ""; // a search without a name
        private const double IntervalSeconds = 10;

        private double _nextSearchTime;

        // The name that the current results are for. The player may already be typing another one.
        private string _answeredName = AllFreeClans;

        /// <summary>Whether the current results are those of a search for a name.</summary>
        public bool IsFilteredByName => _answeredName != AllFreeClans;

        public void Search(string name)
        {
            _nextSearchTime = Clock.Now + IntervalSeconds;
            declaration.FindOpponents(name, onFound: () => _answeredName = name);
        }

        public override void OnFrame()
        {
            if (Clock.Now >= _nextSearchTime) Search(AllFreeClans);
        }
    }
}
