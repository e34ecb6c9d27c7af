using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Gives a test access to a client's network link, so that it can cut the link or send its own data.</summary>
internal sealed class TappedNet(INet net, Action<ILink> tap) : INet
{
    public ILink Listen(int port) => net.Listen(port);

    public ILink Connect(string address, int port, SignIn signIn)
    {
        var link = net.Connect(address, port, signIn);
        tap(link);
        return link;
    }
}
