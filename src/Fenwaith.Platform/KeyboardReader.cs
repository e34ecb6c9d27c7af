namespace Fenwaith.Platform;

/// <summary>Reads keys and text from raylib.</summary>
/// <param name="toggleFullScreen">Called for F11, and for Enter together with Alt.</param>
internal sealed class KeyboardReader(InputQueue input, Action toggleFullScreen)
{
    private const double DesktopCheckInterval = 0.25; // in seconds

    private readonly HeldKeys _heldKeys = new(
        isDown: static key => Raylib.IsKeyDown(key),
        isRepeated: static key => Raylib.IsKeyPressedRepeat(key),
        reportChange: input.QueueKeyChange);
    private double _nextDesktopCheckTime;

    public void Read()
    {
        _heldKeys.PressRepeatedStuckKeys();
        ReadPresses();
        _heldKeys.ReleaseKeys();
        CheckForStuckKeys();
        ReadText();
    }

    private void ReadPresses()
    {
        for (var key = GetNextPress(); key != KeyboardKey.Null; key = GetNextPress())
        {
            if (IsFullScreenKey(key)) toggleFullScreen(); // the Enter of Alt+Enter must not press a button as well
            else _heldKeys.Press(key);
        }

        // The next key that went down since the last poll, even if it's up again, or Null if there are no more.
        static KeyboardKey GetNextPress() => (KeyboardKey)Raylib.GetKeyPressed();
    }

    /// <summary>Asks the desktop whether all keys are up, because raylib can miss releases. Only Linux desktops can tell.</summary>
    private void CheckForStuckKeys()
    {
        if (_heldKeys.IsEmpty || Raylib.GetTime() < _nextDesktopCheckTime) return;
        _nextDesktopCheckTime = Raylib.GetTime() + DesktopCheckInterval;
        if (LinuxDesktop.AreAllKeysUp()) _heldKeys.OnDesktopSawAllUp();
    }

    private void ReadText()
    {
        for (var character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
            input.Type(char.ConvertFromUtf32(character));
    }

    private bool IsFullScreenKey(KeyboardKey key)
    {
        var isEnter = key is KeyboardKey.Enter or KeyboardKey.KpEnter;
        return key == KeyboardKey.F11 || (isEnter && IsAltDown());
    }

    /// <summary>Whether Alt is down. While typing, the right Alt key doesn't count, because it types letters on many keyboards.</summary>
    private bool IsAltDown()
    {
        if (_heldKeys.Contains(KeyboardKey.LeftAlt)) return true;
        var isTyping = Widgets.Current.Keys.FindEntryForKeys() != null;
        return _heldKeys.Contains(KeyboardKey.RightAlt) && !isTyping;
    }
}
