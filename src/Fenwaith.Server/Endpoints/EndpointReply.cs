using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>The server's reply to a request. A text alone is a reply with the status 200.</summary>
/// <param name="Status">The HTTP status code.</param>
public readonly record struct EndpointReply(int Status, string Text)
{
    /// <summary>Tells the game that its request wasn't handled, and that it can try again later.</summary>
    public static readonly EndpointReply TooManyRequests = new(429, "");

    /// <summary>Returns the reply to a sender who isn't allowed to make a request, or whose request is invalid.</summary>
    public static EndpointReply CreateRefusal(Endpoint endpoint) => new(endpoint.Refusal.Status, endpoint.Refusal.Text);

    public static implicit operator EndpointReply(string text) => new(200, text);
}
