using System.Runtime.InteropServices;
using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>The real network.</summary>
public sealed partial class UdpNet : INet
{
    /// <summary>
    /// On Windows waits end up to 16 ms late, and with them each shot, unless a program asks for better; that holds until it ends.
    /// A game's window asks too, but servers and hosts of bots have none.
    /// </summary>
    static UdpNet()
    {
        if (OperatingSystem.IsWindows()) _ = LookAtClock(everyMilliseconds: 1);
    }

    public UdpNet() => NetDebug.Logger ??= new Quiet();

    /// <summary>Where <see cref="Listen"/> can be reached: everywhere, unless it is set.</summary>
    public string Address { get; init; } = "0.0.0.0";

    /// <summary>
    /// Links have no threads of their own and work only when something is taken from them,
    /// so that one process can play thousands of clients.
    /// </summary>
    internal bool IsManual { get; init; }

    /// <summary>Opens a port; 0 takes a free one.</summary>
    public UdpLink Listen(int port) => UdpLink.Listen(Address, port);

    public ILink Connect(string address, int port, SignIn signIn) => UdpLink.Connect(address, port, signIn, IsManual);

    ILink INet.Listen(int port) => Listen(port);

    [LibraryImport("winmm", EntryPoint = "timeBeginPeriod")]
    private static partial uint LookAtClock(uint everyMilliseconds);

    /// <summary>Anybody can send damaged datagrams, and the library would fill the console with them.</summary>
    private sealed class Quiet : INetLogger
    {
        public void WriteNet(NetLogLevel level, string text, params object[] arguments) { }
    }
}
