namespace Fenwaith.Platform;

/// <summary>Reads keys and text, and releases stuck keys: raylib misses their release if the player switches to another window.</summary>
/// <remarks>If a Linux desktop says that no key is down, those that raylib still reports later are stuck.</remarks>
/// <param name="toggleFullScreen">Called for F11, and for Enter together with Alt.</param>
internal sealed class KeyboardReader(InputQueue input, Action toggleFullScreen)
{
    private const double DesktopCheckInterval = 0.25; // in seconds

    private readonly List<KeyboardKey> _keysDown = []; // the keys that the game sees as down
    private readonly List<KeyboardKey> _stuckKeys = []; // the keys that only raylib sees as down
    private bool _hasDesktopSeenAllUp; // when it was last asked, if none has been pressed since
    private double _nextDesktopCheckTime;

    public void Read()
    {
        ReadStuckKeys();
        ReadPresses();
        ReadReleases();
        // This is from an earlier frame, so that raylib has had time to notice releases.
        if (_hasDesktopSeenAllUp) ReleaseStuckKeys();
        AskDesktop();
        ReadText();
    }

    /// <summary>Finds out whether stuck keys were pressed again. raylib then reports them as repeated.</summary>
    private void ReadStuckKeys()
    {
        for (var i = _stuckKeys.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyPressedRepeat(_stuckKeys[i])) Press(_stuckKeys[i]);
            else if (!Raylib.IsKeyDown(_stuckKeys[i])) _stuckKeys.RemoveAt(i);
        }
    }

    private void ReadPresses()
    {
        for (var key = GetNextPress(); key != KeyboardKey.Null; key = GetNextPress())
        {
            if (IsFullScreenKey(key)) toggleFullScreen(); // the Enter of Alt+Enter must not press a button as well
            else Press(key);
        }

        // The next key that went down since the last poll, even if it's up again, or Null if there are no more.
        static KeyboardKey GetNextPress() => (KeyboardKey)Raylib.GetKeyPressed();
    }

    private void ReadReleases()
    {
        for (var i = _keysDown.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(_keysDown[i])) continue;
            input.QueueKeyChange(Keys.FromRaylib[_keysDown[i]], isDown: false);
            _keysDown.RemoveAt(i);
        }
    }

    private void ReadText()
    {
        for (var character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
            input.Type(char.ConvertFromUtf32(character));
    }

    private void Press(KeyboardKey key)
    {
        _stuckKeys.Remove(key);
        _hasDesktopSeenAllUp = false;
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
        _hasDesktopSeenAllUp = false;
    }

    private void AskDesktop()
    {
        if (_keysDown.Count == 0 || Raylib.GetTime() < _nextDesktopCheckTime) return;
        _nextDesktopCheckTime = Raylib.GetTime() + DesktopCheckInterval;
        _hasDesktopSeenAllUp = LinuxDesktop.AreAllKeysUp();
    }

    private bool IsFullScreenKey(KeyboardKey key)
    {
        var isEnter = key is KeyboardKey.Enter or KeyboardKey.KpEnter;
        return key == KeyboardKey.F11 || (isEnter && IsAltDown());
    }

    /// <summary>Whether Alt is down. While typing, the right Alt key doesn't count, because it types letters on many keyboards.</summary>
    private bool IsAltDown()
    {
        if (_keysDown.Contains(KeyboardKey.LeftAlt)) return true;
        var isTyping = Widgets.Current.Keys.FindEntryForKeys() != null;
        return _keysDown.Contains(KeyboardKey.RightAlt) && !isTyping;
    }
}
