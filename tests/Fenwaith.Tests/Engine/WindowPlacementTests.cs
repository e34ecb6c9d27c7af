namespace Fenwaith.Tests;

public sealed class WindowPlacementTests
{
    private static readonly Bounds _firstDisplay = new(default, new(1920, 1080));
    private static readonly Bounds _secondDisplay = new(new(1920, 0), new(1280, 1024));

    private readonly WindowPlacement _placement = new();
    private Bounds _windowBounds;

    /// <param name="remainingWidth">The width of the only display that stays connected, or 0 if all displays are disconnected for a
    /// while.</param>
    [Theory]
    [InlineData(0, false, false)]
    [InlineData(1024, false, false)]
    [InlineData(1024, false, true)]
    [InlineData(1920, true, false)]
    [InlineData(1920, true, true)]
    public void Window_returns_to_its_position_when_its_display_is_reconnected(
        int remainingWidth, bool isOnSecondDisplay, bool isFullScreen)
    {
        Bounds[] remainingDisplays = remainingWidth == 0 ? [] : [new(default, new(remainingWidth, remainingWidth * 9 / 16))];
        var ownDisplay = isOnSecondDisplay ? _secondDisplay : _firstDisplay;
        var chosenBounds = isFullScreen ? ownDisplay : new Bounds(ownDisplay.Corner + new Vector2(50, 80), new(1200, 700));
        _windowBounds = chosenBounds;
        UpdateWindow(isFullScreen, _firstDisplay, _secondDisplay);
        for (var attempt = 0; attempt < 2; attempt++)
        {
            // Simulates the desktop environment, which moves the window when a display is disconnected.
            _windowBounds = _windowBounds with { Corner = default };
            for (var second = 0; second < 3; second++) UpdateWindow(isFullScreen, remainingDisplays);
            Assert.True(remainingDisplays.All(display => isFullScreen ? display == _windowBounds : display.HasRoomFor(_windowBounds)));
            UpdateWindow(isFullScreen, _firstDisplay, _secondDisplay);
            Assert.Equal(chosenBounds, _windowBounds);
        }
    }

    [Fact]
    public void Window_moved_to_a_smaller_display_and_back_stays_where_it_was_dropped()
    {
        _windowBounds = new(new(100, 100), new(1700, 900));
        UpdateWindow(isFullScreen: false, _firstDisplay, _secondDisplay);
        _windowBounds = _windowBounds with { Corner = new(1930, 50) };
        UpdateWindow(isFullScreen: false, _firstDisplay, _secondDisplay);
        Assert.True(_secondDisplay.HasRoomFor(_windowBounds));
        UpdateWindow(isFullScreen: false, _firstDisplay, _secondDisplay);
        var movedBounds = _windowBounds = _windowBounds with { Corner = new(200, 60) };
        for (var second = 0; second < 3; second++) UpdateWindow(isFullScreen: false, _firstDisplay, _secondDisplay);
        Assert.Equal(movedBounds, _windowBounds);
    }

    private void UpdateWindow(bool isFullScreen, params Bounds[] displays)
    {
        var centre = _windowBounds.Corner + _windowBounds.Size / 2;
        Bounds? display = displays.Length == 0 ? null :
            displays.MinBy(candidate => Vector2.Distance(candidate.Corner + candidate.Size / 2, centre));
        _windowBounds = _placement.Update(_windowBounds, display, displays, isFullScreen);
    }
}
