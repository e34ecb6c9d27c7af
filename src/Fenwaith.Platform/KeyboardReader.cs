using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>Reads keys and typed text from raylib, and corrects the releases that it misses.</summary>
/// <param name="toggleFullScreen">Called for F11, and for Enter together with Alt.</param>
internal sealed class KeyboardReader(InputQueue input, Action toggleFullScreen)
{
    private const double KeyCheckSeconds = 0.25;

    private static readonly Dictionary<KeyboardKey, Key> _engineKeys = Keys.FromRaylib;

    private readonly List<KeyboardKey> _keysDown = [];

    /// <summary>Keys that raylib still reports as down, because it has missed their release.</summary>
    private readonly List<KeyboardKey> _missedReleases = [];

    /// <summary>
    /// Whether the desktop has just reported that no key is down. If raylib still reports a key as down after its next poll, it has missed
    /// the key's release.
    /// </summary>
    private bool _areAllKeysUp;
    private double _nextKeyCheckTime;

    /// <summary>Whether a key toggles full screen: F11, or Enter together with Alt.</summary>
    private bool IsFullScreenKey(KeyboardKey key) =>
        key == KeyboardKey.F11 || (key is KeyboardKey.Enter or KeyboardKey.KpEnter && IsAltDown);

    /// <summary>
    /// Whether Alt is down. While the player is typing, the right Alt key doesn't count: it types letters on many keyboards, and is often
    /// still down when a message is sent.
    /// </summary>
    private bool IsAltDown =>
        _keysDown.Contains(KeyboardKey.LeftAlt)
            || (_keysDown.Contains(KeyboardKey.RightAlt) && Widgets.Current.Keys.FindFocusedEntry() == null);

    /// <summary>Reads everything that the last poll has returned.</summary>
    public void Read()
    {
        PressMissedKeysAgain();
        // raylib's queue also contains keys that went down and up again since the last poll.
        for (var key = (KeyboardKey)Raylib.GetKeyPressed(); key != KeyboardKey.Null; key = (KeyboardKey)Raylib.GetKeyPressed())
        {
            if (IsFullScreenKey(key)) toggleFullScreen(); // the Enter of Alt+Enter must not press a button as well
            else Press(key);
        }
        for (var i = _keysDown.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(_keysDown[i])) continue;
            input.QueueKeyChange(_engineKeys[_keysDown[i]], isDown: false);
            _keysDown.RemoveAt(i);
        }
        ReleaseMissedKeys();
        for (var character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
            input.Type(char.ConvertFromUtf32(character));
    }

    /// <summary>A key whose release was missed is reported as repeated when it's pressed again.</summary>
    private void PressMissedKeysAgain()
    {
        for (var i = _missedReleases.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyPressedRepeat(_missedReleases[i])) Press(_missedReleases[i]);
            else if (!Raylib.IsKeyDown(_missedReleases[i])) _missedReleases.RemoveAt(i);
        }
    }

    private void Press(KeyboardKey key)
    {
        _missedReleases.Remove(key);
        _areAllKeysUp = false;
        if (!_engineKeys.TryGetValue(key, out var engineKey)) return;
        if (_keysDown.Contains(key)) input.QueueKeyChange(engineKey, isDown: false); // raylib has missed the key's last release
        else _keysDown.Add(key);
        input.QueueKeyChange(engineKey, isDown: true);
    }

    /// <summary>
    /// Releases keys whose release raylib has missed. Otherwise, if a player held W, pressed Alt+Tab and then stayed in the game, the
    /// vehicle would keep driving, and each Enter would count as Alt+Enter.
    /// </summary>
    private void ReleaseMissedKeys()
    {
        if (_areAllKeysUp)
        {
            foreach (var key in _keysDown) input.QueueKeyChange(_engineKeys[key], isDown: false);
            _missedReleases.AddRange(_keysDown);
            _keysDown.Clear();
            _areAllKeysUp = false;
        }
        if (_keysDown.Count == 0 || Raylib.GetTime() < _nextKeyCheckTime) return;
        _nextKeyCheckTime = Raylib.GetTime() + KeyCheckSeconds;
        _areAllKeysUp = LinuxDesktop.AreAllKeysUp();
    }
}
