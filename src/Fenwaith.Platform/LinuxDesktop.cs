using System.Runtime.InteropServices;

namespace Fenwaith.Platform;

/// <summary>
/// Features of a Linux desktop that raylib doesn't use. Most methods open a connection of their own. If that fails, the game works without
/// these features.
/// </summary>
internal static unsafe partial class LinuxDesktop
{
    private const string FullScreen = "_NET_WM_STATE_FULLSCREEN";

    /// <summary>The game's window: the one that had the focus when full screen was last toggled.</summary>
    private static nint _gameWindow;

    /// <summary>A separate connection for checking the keyboard. It stays open, because this happens several times per second.</summary>
    private static readonly nint _keyboardConnection = OperatingSystem.IsLinux() ? OpenDisplay(0) : 0;

    /// <summary>
    /// Asks the desktop to toggle full screen for the focused window. The desktop manages the order of windows, and remembers where this
    /// one was before.
    /// </summary>
    /// <returns>Whether the desktop supports this.</returns>
    public static bool ToggleFullScreen()
    {
        const nint anyWindow = 1; // X11 reports this instead of a window if the focus follows the pointer, as it does without a desktop
        if (!OperatingSystem.IsLinux() || OpenDisplay(0) is not (not 0 and var display)) return false;
        _ = GetFocus(display, out _gameWindow, out _);
        if (_gameWindow <= anyWindow || !IsSupported(display, FindAtom(display, FullScreen, 0))) _gameWindow = 0;
        else SendFullScreenToggle(display);
        _ = CloseDisplay(display);
        return _gameWindow != 0;
    }

    /// <summary>
    /// Toggles full screen off and on again. After a display was unplugged for a while, some desktops only move a window back to it if the
    /// window isn't in full screen.
    /// </summary>
    /// <returns>False if the desktop doesn't manage full screen for this window.</returns>
    public static bool RestoreFullScreen()
    {
        if (_gameWindow == 0 || OpenDisplay(0) is not (not 0 and var display)) return false;
        SendFullScreenToggle(display);
        SendFullScreenToggle(display);
        _ = CloseDisplay(display);
        return true;
    }

    private static void SendFullScreenToggle(nint display)
    {
        const nint toggleAction = 2, applicationSource = 1, desktopEventMask = 0x180000;
        var message = new ClientMessage
        {
            Type = 33, Window = _gameWindow, MessageType = FindAtom(display, "_NET_WM_STATE", 0), Format = 32,
            RequestedAction = toggleAction, StateProperty = FindAtom(display, FullScreen, 0), RequestSource = applicationSource,
        };
        _ = Send(display, GetRootWindow(display), 0, desktopEventMask, &message);
    }

    /// <summary>
    /// Whether the desktop itself is using the pointer, for example while a window is being dragged. raylib can't capture the pointer then,
    /// and doesn't notice.
    /// </summary>
    public static bool IsUsingPointer()
    {
        if (!OperatingSystem.IsLinux() || OpenDisplay(0) is not (not 0 and var display)) return false;
        const int asyncMode = 1;
        var isPointerGrabbed = GrabPointer(display, GetRootWindow(display), 0, 0, asyncMode, asyncMode, 0, 0, 0) != 0;
        _ = UngrabPointer(display, 0);
        _ = CloseDisplay(display);
        return isPointerGrabbed;
    }

    /// <summary>
    /// Whether no key is down. While the player switches between windows, the desktop also takes over the keyboard, and raylib doesn't
    /// notice when keys are released.
    /// </summary>
    public static bool AreAllKeysUp()
    {
        if (_keyboardConnection == 0) return false;
        var pressedKeys = stackalloc ulong[4]; // one bit per key
        _ = GetKeys(_keyboardConnection, pressedKeys);
        return (pressedKeys[0] | pressedKeys[1] | pressedKeys[2] | pressedKeys[3]) == 0;
    }

    /// <summary>Whether the desktop supports a feature.</summary>
    private static bool IsSupported(nint display, nint feature)
    {
        const int atomType = 4, maxLength = 1024;
        var propertyName = FindAtom(display, "_NET_SUPPORTED", 0);
        var result = GetProperty(
            display, GetRootWindow(display), propertyName, 0, maxLength, 0, atomType,
            out _, out _, out var count, out _, out var supportedFeatures);
        if (result != 0) return false;
        var isSupported = new ReadOnlySpan<nint>(supportedFeatures, (int)count).Contains(feature);
        if (supportedFeatures != null) _ = Free(supportedFeatures);
        return isSupported;
    }

    /// <summary>A message to the desktop about a window's state, padded to the size of the largest X event.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 24 * 8)]
    private struct ClientMessage
    {
        public int Type;
        public nint SerialNumber;
        public int IsSent;
        public nint Display, Window, MessageType;
        public int Format;
        public nint RequestedAction, StateProperty, SecondProperty, RequestSource;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay")]
    public static partial nint OpenDisplay(nint name);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    public static partial int CloseDisplay(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
    private static partial nint GetRootWindow(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XGetInputFocus")]
    private static partial int GetFocus(nint display, out nint window, out int revertTo);

    [LibraryImport("libX11.so.6", EntryPoint = "XInternAtom", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint FindAtom(nint display, string name, int onlyIfExists);

    [LibraryImport("libX11.so.6", EntryPoint = "XGetWindowProperty")]
    private static partial int GetProperty(
        nint display, nint window, nint name, nint offset, nint maxLength, int shouldDelete, nint expectedType,
        out nint type, out int format, out nint count, out nint remainingBytes, out nint* value);

    [LibraryImport("libX11.so.6", EntryPoint = "XFree")]
    private static partial int Free(nint* value);

    [LibraryImport("libX11.so.6", EntryPoint = "XSendEvent")]
    private static partial int Send(nint display, nint window, int propagate, nint eventMask, ClientMessage* message);

    [LibraryImport("libX11.so.6", EntryPoint = "XQueryKeymap")]
    private static partial int GetKeys(nint display, ulong* pressedKeys);

    [LibraryImport("libX11.so.6", EntryPoint = "XGrabPointer")]
    private static partial int GrabPointer(
        nint display, nint window, int ownerEvents, uint eventMask, int pointerMode, int keyboardMode,
        nint confineTo, nint cursor, nint time);

    [LibraryImport("libX11.so.6", EntryPoint = "XUngrabPointer")]
    private static partial int UngrabPointer(nint display, nint time);
}
