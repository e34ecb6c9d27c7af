namespace Fenwaith.Tests;

public sealed class WindowPlacementTests
{
    private static readonly Bounds _first = new(default, new(1920, 1080));
    private static readonly Bounds _second = new(new(1920, 0), new(1280, 1024));

    private readonly WindowPlacement _place = new();
    private Bounds _window;

    /// <param name="left">The width of the only display that stays connected for a while, or 0 if there is none.</param>
    [Theory]
    [InlineData(0, false, false)]
    [InlineData(1024, false, false)]
    [InlineData(1024, false, true)]
    [InlineData(1920, true, false)]
    [InlineData(1920, true, true)]
    public void Window_returns_to_its_position_when_its_display_is_reconnected(
        int left, bool isOnSecond, bool isFull)
    {
        Bounds[] others = left == 0 ? [] : [new(default, new(left, left * 9 / 16))];
        var home = isOnSecond ? _second : _first;
        var chosen = isFull ? home : new Bounds(home.Corner + new Vector2(50, 80), new(1200, 700));
        _window = chosen;
        Look(isFull, _first, _second);
        for (var time = 0; time < 2; time++)
        {
            _window = _window with { Corner = default }; // the desktop environment moves the window as well
            for (var second = 0; second < 3; second++) Look(isFull, others);
            Assert.True(others.All(display => isFull ? display == _window : display.HasRoomFor(_window)));
            Look(isFull, _first, _second);
            Assert.Equal(chosen, _window);
        }
    }

    [Fact]
    public void Window_moved_to_a_smaller_display_and_back_stays_where_it_was_dropped()
    {
        _window = new(new(100, 100), new(1700, 900));
        Look(isFull: false, _first, _second);
        _window = _window with { Corner = new(1930, 50) };
        Look(isFull: false, _first, _second);
        Assert.True(_second.HasRoomFor(_window));
        Look(isFull: false, _first, _second);
        var moved = _window = _window with { Corner = new(200, 60) };
        for (var second = 0; second < 3; second++) Look(isFull: false, _first, _second);
        Assert.Equal(moved, _window);
    }

    private void Look(bool isFull, params Bounds[] displays)
    {
        var middle = _window.Corner + _window.Size / 2;
        Bounds? display = displays.Length == 0 ? null :
            displays.MinBy(each => Vector2.Distance(each.Corner + each.Size / 2, middle));
        _window = _place.Update(_window, display, displays, isFull);
    }
}
