namespace Fenwaith.Platform;

/// <summary>A connection to the X11 display of a Linux desktop.</summary>
internal sealed unsafe partial class XDisplay : IDisposable
{
    private const string Library = "libX11.so.6";

    private XDisplay(nint handle) => Handle = handle;

    public nint Handle { get; }

    private nint RootWindow => GetRootWindow(Handle);

    /// <summary>Connects to the display. Returns null if there is none, or on other systems than Linux.</summary>
    public static XDisplay? Open()
    {
        if (!OperatingSystem.IsLinux()) return null;
        var handle = OpenDisplay(name: 0);
        return handle == 0 ? null : new(handle);
    }

    /// <summary>Returns the window that has the input focus, or 0 if the focus follows the pointer, as it does without a desktop.</summary>
    public nint GetFocusedWindow()
    {
        const nint pointerRoot = 1;
        _ = GetFocus(Handle, out var window, out _);
        return window > pointerRoot ? window : 0;
    }

    public bool Supports(string feature)
    {
        const int atomType = 4, maxLength = 1024;
        var result = GetProperty(
            Handle, RootWindow, GetAtom("_NET_SUPPORTED"), offset: 0, maxLength, shouldDelete: 0, atomType,
            out _, out _, out var count, out _, out var supportedFeatures);
        if (result != 0) return false;
        var isSupported = new ReadOnlySpan<nint>(supportedFeatures, (int)count).Contains(GetAtom(feature));
        if (supportedFeatures != null) _ = Free(supportedFeatures);
        return isSupported;
    }

    /// <summary>Asks the desktop to toggle a state of a window, such as full screen.</summary>
    public void ToggleState(nint window, string state)
    {
        const int clientMessage = 33;
        const nint toggleAction = 2, applicationSource = 1, desktopEventMask = 0x180000;
        var message = new ClientMessage
        {
            Type = clientMessage, Window = window, MessageType = GetAtom("_NET_WM_STATE"), Format = 32,
            RequestedAction = toggleAction, StateProperty = GetAtom(state), RequestSource = applicationSource,
        };
        _ = Send(Handle, RootWindow, propagate: 0, desktopEventMask, &message);
    }

    /// <summary>Whether no other program has captured the pointer. X can only tell by trying.</summary>
    public bool CanCapturePointer()
    {
        const int asyncMode = 1;
        var result = GrabPointer(
            Handle, RootWindow, ownerEvents: 0, eventMask: 0, pointerMode: asyncMode, keyboardMode: asyncMode,
            confineTo: 0, cursor: 0, time: 0);
        _ = UngrabPointer(Handle, time: 0);
        return result == 0;
    }

    public bool AreAllKeysUp()
    {
        var pressedKeys = stackalloc ulong[4]; // one bit per key
        _ = GetKeys(Handle, pressedKeys);
        return (pressedKeys[0] | pressedKeys[1] | pressedKeys[2] | pressedKeys[3]) == 0;
    }

    public void Dispose() => _ = CloseDisplay(Handle);

    private nint GetAtom(string name) => FindAtom(Handle, name, 0);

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

    [LibraryImport(Library, EntryPoint = "XOpenDisplay")]
    private static partial nint OpenDisplay(nint name);

    [LibraryImport(Library, EntryPoint = "XCloseDisplay")]
    private static partial int CloseDisplay(nint display);

    [LibraryImport(Library, EntryPoint = "XDefaultRootWindow")]
    private static partial nint GetRootWindow(nint display);

    [LibraryImport(Library, EntryPoint = "XGetInputFocus")]
    private static partial int GetFocus(nint display, out nint window, out int revertTo);

    [LibraryImport(Library, EntryPoint = "XInternAtom", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint FindAtom(nint display, string name, int onlyIfExists);

    [LibraryImport(Library, EntryPoint = "XGetWindowProperty")]
    private static partial int GetProperty(
        nint display, nint window, nint name, nint offset, nint maxLength, int shouldDelete, nint expectedType,
        out nint type, out int format, out nint count, out nint remainingBytes, out nint* value);

    [LibraryImport(Library, EntryPoint = "XFree")]
    private static partial int Free(nint* value);

    [LibraryImport(Library, EntryPoint = "XSendEvent")]
    private static partial int Send(nint display, nint window, int propagate, nint eventMask, ClientMessage* message);

    [LibraryImport(Library, EntryPoint = "XQueryKeymap")]
    private static partial int GetKeys(nint display, ulong* pressedKeys);

    [LibraryImport(Library, EntryPoint = "XGrabPointer")]
    private static partial int GrabPointer(
        nint display, nint window, int ownerEvents, uint eventMask, int pointerMode, int keyboardMode,
        nint confineTo, nint cursor, nint time);

    [LibraryImport(Library, EntryPoint = "XUngrabPointer")]
    private static partial int UngrabPointer(nint display, nint time);
}
