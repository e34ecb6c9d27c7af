using System.Runtime.InteropServices;

namespace Fenwaith.Platform;

/// <summary>
/// What the drawing library doesn't ask a Linux desktop for. Each question has a connection of its own, and where nobody answers, the game
/// goes on without.
/// </summary>
internal static unsafe partial class LinuxDesktop
{
    private const string FullScreen = "_NET_WM_STATE_FULLSCREEN";

    /// <summary>The game's, since it had the focus when it was to fill the screen.</summary>
    private static nint _window;

    /// <summary>A connection that stays, since it is asked while he drives.</summary>
    private static readonly nint _keyboard = OperatingSystem.IsLinux() ? OpenDisplay(0) : 0;

    /// <summary>
    /// Has the desktop fill the screen with the window that has the focus, or take that back. It knows best what then lies above what, and
    /// where the window came from.
    /// </summary>
    /// <returns>Whether there is a desktop that does so.</returns>
    public static bool ToggleFullScreen()
    {
        const nint anyWindow = 1; // without a desktop, keys go to whatever lies under the pointer
        if (!OperatingSystem.IsLinux() || OpenDisplay(0) is not (not 0 and var display)) return false;
        _ = GetFocus(display, out _window, out _);
        if (_window <= anyWindow || !Knows(display, FindAtom(display, FullScreen, 0))) _window = 0;
        else Toggle(display);
        _ = CloseDisplay(display);
        return _window != 0;
    }

    /// <summary>
    /// Not every desktop brings a full screen back to a display that was unplugged. But without it the window goes to its place there, and so
    /// does the next full screen.
    /// </summary>
    /// <returns>Whether the desktop has filled the screen.</returns>
    public static bool FillScreenAnew()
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
        var wish = new Wish
        {
            Type = 33, Window = _window, Subject = FindAtom(display, "_NET_WM_STATE", 0), Bits = 32,
            Action = onOrOff, State = FindAtom(display, FullScreen, 0), Source = fromProgram,
        };
        _ = Send(display, RootWindow(display), 0, toDesktop, &wish);
    }

    /// <summary>
    /// While somebody drags a window, the desktop keeps the pointer for itself. The library doesn't notice that it can't capture it then.
    /// </summary>
    public static bool HoldsPointer()
    {
        if (!OperatingSystem.IsLinux() || OpenDisplay(0) is not (not 0 and var display)) return false;
        const int runsOn = 1;
        var isHeld = GrabPointer(display, RootWindow(display), 0, 0, runsOn, runsOn, 0, 0, 0) != 0;
        _ = UngrabPointer(display, 0);
        _ = CloseDisplay(display);
        return isHeld;
    }

    /// <summary>
    /// While somebody chooses among windows, the desktop keeps the keys for itself too, and the library misses those that come up.
    /// </summary>
    public static bool SeesNoKeyDown()
    {
        if (_keyboard == 0) return false;
        var down = stackalloc ulong[4]; // a bit for each key
        _ = GetKeys(_keyboard, down);
        return (down[0] | down[1] | down[2] | down[3]) == 0;
    }

    /// <summary>Whether the desktop's list of what it understands has this.</summary>
    private static bool Knows(nint display, nint wanted)
    {
        const int atoms = 4, most = 1024;
        var list = FindAtom(display, "_NET_SUPPORTED", 0);
        var answer = GetProperty(display, RootWindow(display), list, 0, most, 0, atoms, out _, out _, out var count, out _, out var known);
        if (answer != 0) return false;
        var isKnown = new ReadOnlySpan<nint>(known, (int)count).Contains(wanted);
        if (known != null) _ = Free(known);
        return isKnown;
    }

    /// <summary>A message to the desktop about a window's state, as large as any event.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 24 * 8)]
    private struct Wish
    {
        public int Type;
        public nint Serial;
        public int IsSent;
        public nint Display, Window, Subject;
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
    private static partial int Send(nint display, nint to, int passesOn, nint mask, Wish* wish);

    [LibraryImport("libX11.so.6", EntryPoint = "XQueryKeymap")]
    private static partial int GetKeys(nint display, ulong* down);

    [LibraryImport("libX11.so.6", EntryPoint = "XGrabPointer")]
    private static partial int GrabPointer(
        nint display, nint window, int owner, uint events, int pointer, int keys, nint within, nint cursor, nint time);

    [LibraryImport("libX11.so.6", EntryPoint = "XUngrabPointer")]
    private static partial int UngrabPointer(nint display, nint time);
}
