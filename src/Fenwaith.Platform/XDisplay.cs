namespace Fenwaith.Platform;

/// <summary>A connection to the X11 display of a Linux desktop.</summary>
internal sealed unsafe class XDisplay : IDisposable
{
    private XDisplay(nint handle) => Handle = handle;

    public nint Handle { get; }

    private nint RootWindow => X11.XDefaultRootWindow(Handle);

    /// <summary>Connects to the default display. Returns null if there is none, or the system isn't Linux.</summary>
    public static XDisplay? Open()
    {
        if (!OperatingSystem.IsLinux()) return null;
        var handle = X11.XOpenDisplay(name: 0);
        return handle == 0 ? null : new(handle);
    }

    /// <summary>Returns the window with the input focus, or 0 if the focus follows the pointer.</summary>
    public nint GetFocusedWindow()
    {
        const nint pointerRoot = 1;
        _ = X11.XGetInputFocus(Handle, out var window, out _);
        return window > pointerRoot ? window : 0;
    }

    /// <param name="feature">A feature that the desktop may support, such as "_NET_WM_STATE_FULLSCREEN".</param>
    public bool Supports(string feature)
    {
        const int atomType = 4, maxLength = 1024; // the length is in units of four bytes
        var error = X11.XGetWindowProperty(
            Handle, RootWindow, GetAtom("_NET_SUPPORTED"), offset: 0, maxLength, shouldDelete: 0, atomType,
            out _, out _, out var count, out _, out var supportedFeatures);
        if (error != 0) return false;
        var isSupported = new ReadOnlySpan<nint>(supportedFeatures, (int)count).Contains(GetAtom(feature));
        if (supportedFeatures != null) _ = X11.XFree(supportedFeatures);
        return isSupported;
    }

    /// <summary>Asks the desktop to toggle a state of a window.</summary>
    public void ToggleState(nint window, string state)
    {
        const int clientMessage = 33;
        const nint toggleAction = 2, applicationSource = 1;
        const nint desktopEventMask = 0x180000; // SubstructureNotifyMask and SubstructureRedirectMask
        var message = new ClientMessage
        {
            Type = clientMessage, Window = window, MessageType = GetAtom("_NET_WM_STATE"), Format = 32,
            RequestedAction = toggleAction, StateProperty = GetAtom(state), RequestSource = applicationSource,
        };
        _ = X11.XSendEvent(Handle, RootWindow, propagate: 0, desktopEventMask, &message);
    }

    /// <summary>Whether no other program has captured the pointer. X can only tell by trying.</summary>
    public bool CanCapturePointer()
    {
        const int asyncMode = 1;
        var error = X11.XGrabPointer(
            Handle, RootWindow, ownerEvents: 0, eventMask: 0, pointerMode: asyncMode, keyboardMode: asyncMode,
            confineTo: 0, cursor: 0, time: 0);
        _ = X11.XUngrabPointer(Handle, time: 0);
        return error == 0;
    }

    public bool AreAllKeysUp()
    {
        var pressedKeys = stackalloc ulong[4]; // one bit per key
        _ = X11.XQueryKeymap(Handle, pressedKeys);
        return (pressedKeys[0] | pressedKeys[1] | pressedKeys[2] | pressedKeys[3]) == 0;
    }

    public void Dispose() => _ = X11.XCloseDisplay(Handle);

    private nint GetAtom(string name) => X11.XInternAtom(Handle, name, onlyIfExists: 0);

    /// <summary>A message to the desktop about a window's state (XClientMessageEvent).</summary>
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
}
