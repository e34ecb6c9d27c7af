namespace Fenwaith.Platform;

/// <summary>The keys that are down for the game. Stuck keys aren't: raylib still reports them as down after the player released them.</summary>
/// <remarks>This happens because raylib misses releases while the player switches to another window.</remarks>
/// <param name="isDown">Whether raylib reports a key as down.</param>
/// <param name="isRepeated">Whether raylib reports a repeated press: the key was already down, as far as raylib knows.</param>
/// <param name="reportChange">Called with true when a key goes down for the game, and with false when it goes up.</param>
internal sealed class HeldKeys(
    Func<KeyboardKey, bool> isDown, Func<KeyboardKey, bool> isRepeated, Action<Key, bool> reportChange)
{
    private readonly List<KeyboardKey> _keysDown = [];
    private readonly List<KeyboardKey> _stuckKeys = [];
    private bool _hasDesktopSeenAllUp; // and no key has been pressed since

    public bool IsEmpty => _keysDown.Count == 0;

    public bool Contains(KeyboardKey key) => _keysDown.Contains(key);

    public void Press(KeyboardKey key)
    {
        _stuckKeys.Remove(key);
        _hasDesktopSeenAllUp = false;
        if (!Keys.FromRaylib.TryGetValue(key, out var engineKey)) return; // the engine doesn't know this key
        if (_keysDown.Contains(key)) reportChange(engineKey, false); // its last release was missed
        else _keysDown.Add(key);
        reportChange(engineKey, true);
    }

    /// <summary>Presses stuck keys that the player has pressed again. raylib only reports them as repeated.</summary>
    public void PressRepeatedStuckKeys()
    {
        for (var i = _stuckKeys.Count - 1; i >= 0; i--)
        {
            var key = _stuckKeys[i];
            if (isRepeated(key)) Press(key);
            else if (!isDown(key)) _stuckKeys.RemoveAt(i);
        }
    }

    /// <summary>Releases all keys that are up, including those that are stuck.</summary>
    public void ReleaseKeys()
    {
        for (var i = _keysDown.Count - 1; i >= 0; i--)
        {
            if (isDown(_keysDown[i])) continue;
            reportChange(Keys.FromRaylib[_keysDown[i]], false);
            _keysDown.RemoveAt(i);
        }
        if (_hasDesktopSeenAllUp) ReleaseStuckKeys();
    }

    /// <summary>Notes that no key is down according to the desktop. Those that raylib doesn't release by its next update are stuck.</summary>
    public void OnDesktopSawAllUp() => _hasDesktopSeenAllUp = true;

    /// <summary>Releases stuck keys. Otherwise, the vehicle might keep driving, and each Enter might count as Alt+Enter.</summary>
    private void ReleaseStuckKeys()
    {
        foreach (var key in _keysDown) reportChange(Keys.FromRaylib[key], false);
        _stuckKeys.AddRange(_keysDown);
        _keysDown.Clear();
        _hasDesktopSeenAllUp = false;
    }
}
