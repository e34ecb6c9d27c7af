namespace Fenwaith.Game;

/// <summary>Window with pages of news. The last page has the button that closes the window.</summary>
public sealed class PanelNewsDynauUI : Component
{
    /// <summary>Duration of the animation between two pages, in seconds. Until it ends, the player can't turn to another page.</summary>
    private const double AnimDelay = 0.25;

    public required IReadOnlyList<Animator> Pages { get; init; }

    /// <summary>Filled dots, drawn over the empty ones. Only the dot of the current page is visible.</summary>
    public required IReadOnlyList<Node> FullDots { get; init; }
    public required Node ButtonLeft { get; init; }
    public required Node ButtonRight { get; init; }
    public required Node ButtonOk { get; init; }

    private readonly Swipe _swipe = new();
    private int _currentPage;
    private bool _isTurning;

    public override void Started() => Show();

    public override void Frame()
    {
        var swipe = _swipe.CheckSwipe();
        if (swipe.X != 0) TurnPage(by: -(int)swipe.X);
    }

    public void RotateLeft() => TurnPage(1);
    public void RotateRight() => TurnPage(-1);

    private void TurnPage(int by)
    {
        var next = _currentPage + by;
        if (_isTurning || next < 0 || next >= Pages.Count) return;
        _isTurning = true;
        Pages[_currentPage].Set(FramePanel.STATE_NAME, by > 0 ? 2 : 0);
        _currentPage = next;
        Show();
        After(AnimDelay, () => _isTurning = false);
    }

    private void Show()
    {
        Pages[_currentPage].Set(FramePanel.STATE_NAME, 1);
        for (var i = 0; i < FullDots.Count; i++) FullDots[i].IsOn = i == _currentPage;
        var isLast = _currentPage == Pages.Count - 1;
        ButtonLeft.IsOn = _currentPage > 0;
        ButtonRight.IsOn = !isLast;
        ButtonOk.IsOn = isLast;
    }

    public void OnClickOkButton()
    {
        BackEndManager.Instance?.UploadNews();
        Preferences.Set(StaticIdentifiers.ReadNewsAndBonusesKey, Clock.Local.ToString(CultureInfo.InvariantCulture));
        Fade.Hide(Node);
    }
}
