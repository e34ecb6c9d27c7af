namespace Fenwaith.Game;

/// <summary>Window with pages of news. The last page has the button that closes the window.</summary>
public class NewsWindow : Component
{
    private const double AnimDelay = 0.25; // seconds until the player can turn to another page, because the animation has ended

    private readonly Swipe _swipe = new();
    private int _currentPageIndex;
    private bool _isTurningPage;

    public required IReadOnlyList<Animator> Pages { get; init; }

    /// <summary>Filled dots, drawn over the empty ones. Only the dot of the current page is visible.</summary>
    public required IReadOnlyList<Node> FilledDots { get; init; }
    public required Node ButtonLeft { get; init; }
    public required Node ButtonRight { get; init; }
    public required Node ButtonOk { get; init; }

    public override void OnStarted() => Show();

    public override void OnFrame()
    {
        var swipe = _swipe.CheckSwipe();
        if (swipe.X != 0) TurnPage(pageStep: -(int)swipe.X);
    }

    public void RotateLeft() => TurnPage(1);
    public void RotateRight() => TurnPage(-1);

    private void TurnPage(int pageStep)
    {
        var nextPageIndex = _currentPageIndex + pageStep;
        if (_isTurningPage || nextPageIndex < 0 || nextPageIndex >= Pages.Count) return;
        _isTurningPage = true;
        Pages[_currentPageIndex].Set(FramePanel.StateParameter, pageStep > 0 ? 2 : 0);
        _currentPageIndex = nextPageIndex;
        Show();
        RunAfter(AnimDelay, () => _isTurningPage = false);
    }

    private void Show()
    {
        Pages[_currentPageIndex].Set(FramePanel.StateParameter, 1);
        for (var i = 0; i < FilledDots.Count; i++) FilledDots[i].IsOn = i == _currentPageIndex;
        var isLastPage = _currentPageIndex == Pages.Count - 1;
        ButtonLeft.IsOn = _currentPageIndex > 0;
        ButtonRight.IsOn = !isLastPage;
        ButtonOk.IsOn = isLastPage;
    }

    public void OnClickOkButton()
    {
        BackEndManager.Instance?.Developers.ReportReadNews();
        Preferences.Set(StaticIdentifiers.ReadNewsAndBonusesKey, Clock.Local.ToString(CultureInfo.InvariantCulture));
        Fade.Hide(Node);
    }
}
