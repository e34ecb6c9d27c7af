using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Gives a test access to a client's network link, so that it can cut the link or send its own data.</summary>
internal sealed class LinkCapturingNet(INet network, Action<ILink> onLinkCreated) : INet
{
    public ILink Listen(int port) => network.Listen(port);

    public ILink Connect(string address, int port, SignIn signIn)
    {
        var link = network.Connect(address, port, signIn);
        onLinkCreated(link);
        return link;
    }
}
