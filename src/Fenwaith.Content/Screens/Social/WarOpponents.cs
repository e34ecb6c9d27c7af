namespace Fenwaith.Content;

/// <summary>A list of clans that are free for a war or, after a search, of all clans that match the name.</summary>
internal sealed class WarOpponents
{
    private readonly PlayerClan _clan;
    private readonly WarSchedule _wars;
    private readonly WarDeclaration _declaration;
    private readonly TextEntry _searchEntry = new() { MaxLength = TextRules.MaxClanNameLength };
    private readonly Label _errorLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.Gold, Alignment.Start).WithWrapping();
    private readonly UserList _list;
    private readonly RepeatedSearch _repeatedSearch;

    public WarOpponents(PlayerClan clan, WarSchedule wars, WarDeclaration declaration)
    {
        _clan = clan;
        _wars = wars;
        _declaration = declaration;
        _list = ClanSearch.CreateClanList(() => Clans);
        _repeatedSearch = new(declaration);
        _searchEntry.Edited = () =>
        {
            if (_searchEntry.Text == "") Search(); // clearing the search field lists all free clans again
        };
    }

    public bool CanDeclareWar => _clan.OwnMember is { CanManageWars: true } && _wars.UndecidedWar == null;

    private IReadOnlyList<ClanItem> Clans => _declaration.Opponents;

    public Node Build(VisibilityRules rules) => Layout.Column().Gap(14).Grow().Named("Opponents").WithChildren(
        TextFields.BuildFieldWithButton(_searchEntry, UiText.ClanName, IconSet.Search, Search),
        // The search is only repeated while this hint is visible.
        rules.ShowIf(() => Clans.Count == 0 && _repeatedSearch.AnsweredQuery == "",
            TabHints.Build(IconSet.Clan, UiText.NoOpponents).With(_repeatedSearch)),
        rules.ShowIf(() => Clans.Count == 0 && _repeatedSearch.AnsweredQuery != "",
            TabHints.Build(IconSet.Clan, UiText.ClanNotFound)),
        rules.ShowIf(() => Clans.Count > 0, _list.Node),
        rules.ShowIf(() => _errorLabel.Text != "", Layout.Text(_errorLabel)),
        rules.ShowIf(() => _list.HasSelection,
            Buttons.BuildPrimaryButton(UiText.DeclareWar, DeclareWar, IconSet.Flag).BlockEarlyClicks()));

    /// <summary>Searches for the name in the search field.</summary>
    public void Search()
    {
        _errorLabel.Text = "";
        _repeatedSearch.Search(_searchEntry.Text.Trim());
    }

    private void DeclareWar()
    {
        if (ClanSearch.FindSelected(_list, Clans) is { } enemy)
            _declaration.Declare(enemy, onRefused: reason => _errorLabel.Text = reason);
    }

    /// <summary>Repeats the search every few seconds while no clan is free, because a new clan may have been founded.</summary>
    private sealed class RepeatedSearch(WarDeclaration declaration) : Component
    {
        private const double IntervalSeconds = 10;

        private double _nextSearchTime;

        /// <summary>The clan name that the current search results belong to. The player may already be typing another name.</summary>
        public string AnsweredQuery { get; private set; } = "";

        public void Search(string name)
        {
            _nextSearchTime = Clock.Now + IntervalSeconds;
            declaration.FindOpponents(name, onFound: () => AnsweredQuery = name);
        }

        public override void OnFrame()
        {
            if (Clock.Now >= _nextSearchTime) Search("");
        }
    }
}
