namespace Fenwaith.Platform;

/// <summary>Reads keys and text, and releases stuck keys: raylib misses their release if the player switches to another window.</summary>
/// <remarks>
/// A few times per second, the desktop is asked whether any key is down. If there is none, all keys that raylib still reports in the next
/// frame are stuck. The game sees them as released until they are really pressed again.
/// </remarks>
/// <param name="toggleFullScreen">Called for F11, and for Enter together with Alt.</param>
internal sealed class KeyboardReader(InputQueue input, Action toggleFullScreen)
{
    private const double DesktopCheckInterval = 0.25; // in seconds

    /// <summary>The keys that the game sees as down.</summary>
    private readonly List<KeyboardKey> _keysDown = [];
    private readonly List<KeyboardKey> _stuckKeys = [];

    /// <summary>Whether the desktop has reported in the last frame that no key is down.</summary>
    private bool _wereAllKeysUp;
    private double _nextDesktopCheckTime;

    private bool IsFullScreenKey(KeyboardKey key) =>
        key == KeyboardKey.F11 || (key is KeyboardKey.Enter or KeyboardKey.KpEnter && IsAltDown);

    /// <summary>Whether Alt is down. While typing, the right Alt key doesn't count, because it types letters on many keyboards.</summary>
    private bool IsAltDown =>
        _keysDown.Contains(KeyboardKey.LeftAlt)
            || (_keysDown.Contains(KeyboardKey.RightAlt) && !IsTyping);

    private static bool IsTyping => Widgets.Current.Keys.FindEntryForKeys() != null;

    public void Read()
    {
        ReadStuckKeys();
        for (var key = GetNextPress(); key != KeyboardKey.Null; key = GetNextPress())
        {
            if (IsFullScreenKey(key)) toggleFullScreen(); // the Enter of Alt+Enter must not press a button as well
            else Press(key);
        }
        for (var i = _keysDown.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(_keysDown[i])) continue;
            input.QueueKeyChange(Keys.FromRaylib[_keysDown[i]], isDown: false);
            _keysDown.RemoveAt(i);
        }
        if (_wereAllKeysUp) ReleaseStuckKeys();
        CheckDesktop();
        for (var character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
            input.Type(char.ConvertFromUtf32(character));
    }

    /// <summary>Returns the next key that went down since the last poll, even if it's up again, or Null if there are no more.</summary>
    private static KeyboardKey GetNextPress() => (KeyboardKey)Raylib.GetKeyPressed();

    /// <summary>Finds out whether stuck keys were pressed again. raylib then reports them as repeated.</summary>
    private void ReadStuckKeys()
    {
        for (var i = _stuckKeys.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyPressedRepeat(_stuckKeys[i])) Press(_stuckKeys[i]);
            else if (!Raylib.IsKeyDown(_stuckKeys[i])) _stuckKeys.RemoveAt(i);
        }
    }

    private void Press(KeyboardKey key)
    {
        _stuckKeys.Remove(key);
        _wereAllKeysUp = false;
        if (!Keys.FromRaylib.TryGetValue(key, out var engineKey)) return; // the engine doesn't know this key
        if (_keysDown.Contains(key)) input.QueueKeyChange(engineKey, isDown: false); // its last release was missed
        else _keysDown.Add(key);
        input.QueueKeyChange(engineKey, isDown: true);
    }

    /// <summary>Releases stuck keys. Otherwise, the vehicle might keep driving, and each Enter might count as Alt+Enter.</summary>
    private void ReleaseStuckKeys()
    {
        foreach (var key in _keysDown) input.QueueKeyChange(Keys.FromRaylib[key], isDown: false);
        _stuckKeys.AddRange(_keysDown);
        _keysDown.Clear();
        _wereAllKeysUp = false;
    }

    private void CheckDesktop()
    {
        if (_keysDown.Count == 0 || Raylib.GetTime() < _nextDesktopCheckTime) return;
        _nextDesktopCheckTime = Raylib.GetTime() + DesktopCheckInterval;
        _wereAllKeysUp = LinuxDesktop.AreAllKeysUp();
    }
}
