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
    private static nint _window;

    /// <summary>A connection that stays open, because the keyboard is checked several times per second while keys are down.</summary>
    private static readonly nint _keyboardConnection = OperatingSystem.IsLinux() ? OpenDisplay(0) : 0;

    /// <summary>
    /// Asks the desktop to toggle full screen for the focused window. The desktop manages the order of windows, and remembers where this
    /// one was before.
    /// </summary>
    /// <returns>Whether the desktop supports this.</returns>
    public static bool ToggleFullScreen()
    {
        const nint anyWindow = 1; // this value means that the focus follows the pointer, as it does without a desktop
        if (!OperatingSystem.IsLinux() || OpenDisplay(0) is not (not 0 and var display)) return false;
        _ = GetFocus(display, out _window, out _);
        if (_window <= anyWindow || !Supports(display, FindAtom(display, FullScreen, 0))) _window = 0;
        else Toggle(display);
        _ = CloseDisplay(display);
        return _window != 0;
    }

    /// <summary>
    /// Toggles full screen off and on again. Some desktops don't move a full-screen window back to a display that was unplugged for a
    /// while. They do move a normal window back, which then fills that display.
    /// </summary>
    /// <returns>False if the desktop doesn't manage full screen for this window.</returns>
    public static bool RestoreFullScreen()
    {
        if (_window == 0 || OpenDisplay(0) is not (not 0 and var display)) return false;
        Toggle(display);
        Toggle(display);
        _ = CloseDisplay(display);
        return true;
    }

    private static void Toggle(nint display)
    {
        const nint onOrOff = 2, fromProgram = 1, toDesktop = 0x180000;
        var wish = new ClientMessage
        {
            Type = 33, Window = _window, MessageType = FindAtom(display, "_NET_WM_STATE", 0), Bits = 32,
            Action = onOrOff, State = FindAtom(display, FullScreen, 0), Source = fromProgram,
        };
        _ = Send(display, RootWindow(display), 0, toDesktop, &wish);
    }

    /// <summary>
    /// Whether the desktop itself is using the pointer, for example while a window is being dragged. raylib can't capture the pointer then,
    /// and doesn't notice.
    /// </summary>
    public static bool IsUsingPointer()
    {
        if (!OperatingSystem.IsLinux() || OpenDisplay(0) is not (not 0 and var display)) return false;
        const int runsOn = 1;
        var isHeld = GrabPointer(display, RootWindow(display), 0, 0, runsOn, runsOn, 0, 0, 0) != 0;
        _ = UngrabPointer(display, 0);
        _ = CloseDisplay(display);
        return isHeld;
    }

    /// <summary>
    /// Whether no key is down. While the player switches between windows, the desktop also takes over the keyboard, and raylib doesn't
    /// notice when keys are released.
    /// </summary>
    public static bool AreAllKeysUp()
    {
        if (_keyboardConnection == 0) return false;
        var down = stackalloc ulong[4]; // one bit per key
        _ = GetKeys(_keyboardConnection, down);
        return (down[0] | down[1] | down[2] | down[3]) == 0;
    }

    /// <summary>Whether the desktop supports a feature.</summary>
    private static bool Supports(nint display, nint wanted)
    {
        const int atoms = 4, most = 1024;
        var list = FindAtom(display, "_NET_SUPPORTED", 0);
        var answer = GetProperty(
            display, RootWindow(display), list, 0, most, 0, atoms,
            out _, out _, out var count, out _, out var known);
        if (answer != 0) return false;
        var isKnown = new ReadOnlySpan<nint>(known, (int)count).Contains(wanted);
        if (known != null) _ = Free(known);
        return isKnown;
    }

    /// <summary>A message to the desktop about a window's state, padded to the size of the largest X event.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 24 * 8)]
    private struct ClientMessage
    {
        public int Type;
        public nint Serial;
        public int IsSent;
        public nint Display, Window, MessageType;
        public int Bits;
        public nint Action, State, SecondState, Source;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay")]
    public static partial nint OpenDisplay(nint name);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    public static partial int CloseDisplay(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
    private static partial nint RootWindow(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XGetInputFocus")]
    private static partial int GetFocus(nint display, out nint window, out int revertsTo);

    [LibraryImport("libX11.so.6", EntryPoint = "XInternAtom", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint FindAtom(nint display, string name, int onlyKnown);

    [LibraryImport("libX11.so.6", EntryPoint = "XGetWindowProperty")]
    private static partial int GetProperty(
        nint display, nint window, nint name, nint from, nint most, int deletes, nint wantedType,
        out nint type, out int bits, out nint count, out nint left, out nint* value);

    [LibraryImport("libX11.so.6", EntryPoint = "XFree")]
    private static partial int Free(nint* value);

    [LibraryImport("libX11.so.6", EntryPoint = "XSendEvent")]
    private static partial int Send(nint display, nint to, int passesOn, nint mask, ClientMessage* wish);

    [LibraryImport("libX11.so.6", EntryPoint = "XQueryKeymap")]
    private static partial int GetKeys(nint display, ulong* down);

    [LibraryImport("libX11.so.6", EntryPoint = "XGrabPointer")]
    private static partial int GrabPointer(
        nint display, nint window, int owner, uint events, int pointer, int keys,
        nint within, nint cursor, nint time);

    [LibraryImport("libX11.so.6", EntryPoint = "XUngrabPointer")]
    private static partial int UngrabPointer(nint display, nint time);
}
