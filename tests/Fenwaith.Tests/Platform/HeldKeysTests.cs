using Fenwaith.Platform;
using Raylib_cs;

namespace Fenwaith.Tests;

public sealed class HeldKeysTests
{
    private readonly HashSet<KeyboardKey> _keysDownInRaylib = [];
    private readonly HashSet<KeyboardKey> _repeatedKeys = [];
    private readonly List<string> _changes = [];
    private readonly HeldKeys _heldKeys;

    public HeldKeysTests() => _heldKeys = new(
        _keysDownInRaylib.Contains,
        _repeatedKeys.Contains,
        (key, isDown) => _changes.Add($"{(isDown ? "+" : "-")}{key}"));

    [Fact]
    public void Key_whose_release_was_missed_goes_up_and_can_be_pressed_again()
    {
        Press(KeyboardKey.W);
        _heldKeys.OnDesktopSawAllUp();
        Assert.Equal(["+W"], _changes); // raylib gets the chance to report the release itself
        Update();
        Assert.Equal(["+W", "-W"], _changes);

        _repeatedKeys.Add(KeyboardKey.W);
        Update();
        _repeatedKeys.Clear();
        Update();
        Assert.Equal(["+W", "-W", "+W"], _changes);
    }

    [Fact]
    public void Keys_stay_down_if_one_was_pressed_after_the_desktop_saw_all_up()
    {
        Press(KeyboardKey.W);
        _heldKeys.OnDesktopSawAllUp();
        Press(KeyboardKey.D);
        Update();
        Assert.Equal(["+W", "+D"], _changes);
    }

    private void Press(KeyboardKey key)
    {
        _keysDownInRaylib.Add(key);
        _heldKeys.Press(key);
        _heldKeys.ReleaseKeys();
    }

    private void Update()
    {
        _heldKeys.PressRepeatedStuckKeys();
        _heldKeys.ReleaseKeys();
    }
}
