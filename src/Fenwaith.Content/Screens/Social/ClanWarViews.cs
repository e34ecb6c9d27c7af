namespace Fenwaith.Content;

/// <summary>Keeps track of the open view of the clan war tab. The page's back button closes the search for opponents.</summary>
internal sealed class ClanWarViews : Component
{
    private readonly SocialPage _page;
    private readonly SingleChoice _selection;
    private readonly WarOpponents _opponents;

    /// <summary>The view to show after the search for opponents has been closed. It is never the search itself.</summary>
    private ClanWarView _selectedView;

    public ClanWarViews(SocialPage page, WarOpponents opponents)
    {
        _page = page;
        _opponents = opponents;
        ButtonRow = InputControls.BuildSegmentedControl(
            selectedIndex: 0, index => Show((ClanWarView)index), UiText.TeamChat, UiText.Wars, UiText.DeclareWar);
        _selection = ButtonRow.Get<SingleChoice>()!;
    }

    public Node ButtonRow { get; }

    public ClanWarView CurrentView => _page.IsSearchingOpponents ? ClanWarView.Opponents : _selectedView;

    public Node GetButton(ClanWarView view) => ButtonRow.Child((int)view);

    public void Show(ClanWarView view)
    {
        _selectedView = view == ClanWarView.Opponents ? ClanWarView.Team : view;
        _page.IsSearchingOpponents = view == ClanWarView.Opponents;
        if (view == ClanWarView.Opponents) _opponents.Search();
    }

    /// <summary>Closes the search for opponents when the player can no longer declare a war.</summary>
    public override void OnFrame()
    {
        if (!_opponents.CanDeclareWar) _page.IsSearchingOpponents = false;
        if (_selection.SelectedIndex != (int)CurrentView) _selection.Show((int)CurrentView);
    }
}

internal enum ClanWarView { Team, Wars, Opponents }
