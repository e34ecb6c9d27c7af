using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Shows the link that a client uses, so that a test can cut it or send something else on it.</summary>
internal sealed class Tapped(INet net, Action<ILink> tap) : INet
{
    public ILink Listen(int port) => net.Listen(port);

    public ILink Connect(string address, int port, SignIn signIn)
    {
        var link = net.Connect(address, port, signIn);
        tap(link);
        return link;
    }
}
