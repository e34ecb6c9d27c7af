using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>
/// A list of clans that are free for a war. After a search, the list contains all clans that match the name, even if they have a war.
/// </summary>
internal sealed class WarOpponents
{
    private readonly VisibilityRules _rules;
    private readonly TextEntry _searchEntry = new() { MaxLength = TextRules.MaxClanNameLength };
    private readonly Label _errorLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.Gold, Alignment.Start).WithWrapping();
    private readonly UserList _list = ClanSearch.CreateClanList(static () => Clans);
    private readonly RepeatedSearch _repeatedSearch = new();

    public WarOpponents(VisibilityRules rules)
    {
        _rules = rules;
        _searchEntry.Edited = () =>
        {
            if (_searchEntry.Text == "") Search(); // clearing the search field lists all free clans again
        };
    }

    public static bool CanDeclareWar =>
        Social.Clan.OwnMember is { CanIAddOrRemoveFromBattle: true } && Social.Wars.UndecidedWar == null;

    private static IReadOnlyList<ClanItem> Clans => Social.WarDeclaration.Opponents;

    public Node Build() => Layout.Column().Gap(14).Grow().Named("Opponents").WithChildren(
        TextFields.BuildFieldWithButton(_searchEntry, UiText.ClanName, IconSet.Search, Search),
        _rules.ShowIf(() => Clans.Count == 0 && _repeatedSearch.AnsweredQuery == "",
            SocialElements.BuildHint(IconSet.Clan, UiText.NoOpponents).With(_repeatedSearch)),
        _rules.ShowIf(() => Clans.Count == 0 && _repeatedSearch.AnsweredQuery != "",
            SocialElements.BuildHint(IconSet.Clan, UiText.ClanNotFound)),
        _rules.ShowIf(static () => Clans.Count > 0, _list.Node),
        _rules.ShowIf(() => _errorLabel.Text != "", Layout.Text(_errorLabel)),
        _rules.ShowIf(() => _list.HasSelection,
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
            Social.WarDeclaration.Declare(enemy, onRefused: reason => _errorLabel.Text = reason);
    }

    /// <summary>Repeats the search every few seconds while no clan is free, because a new clan may have been founded.</summary>
    private sealed class RepeatedSearch : Component
    {
        private const double IntervalSeconds = 10;

        private double _nextSearchTime;

        /// <summary>The clan name that the current search results belong to. The player may already be typing another name.</summary>
        public string AnsweredQuery { get; private set; } = "";

        public void Search(string name)
        {
            _nextSearchTime = Clock.Now + IntervalSeconds;
            Social.WarDeclaration.FindOpponents(name, onFound: () => AnsweredQuery = name);
        }

        public override void OnFrame()
        {
            if (Clock.Now >= _nextSearchTime) Search("");
        }
    }
}
