namespace Fenwaith.Net;

/// <summary>How the server refuses requests with a wrong login. Clients misread some replies, so it depends on the request.</summary>
public sealed class Refusal
{
    /// <summary>No refusal: anybody may send the request, for example to log in.</summary>
    public static readonly Refusal None = new(200, "");

    /// <summary>An HTTP error, for requests where the client could mistake any text for a success.</summary>
    public static readonly Refusal HttpError = new(403, "");

    /// <summary>A normal reply, for requests that the client would repeat every five seconds after an HTTP error.</summary>
    public static readonly Refusal WrongSenderReply = new(200, Replies.WrongSender);

    /// <summary>An empty reply, for requests where the client would mistake any text for the requested data.</summary>
    public static readonly Refusal EmptyReply = new(200, "");

    /// <summary>The reply that means "no message", for requests where the client would mistake an empty reply for a message.</summary>
    public static readonly Refusal NoMessageReply = new(200, Replies.NoMessage);

    private Refusal(int status, string text) => (Status, Text) = (status, text);

    public int Status { get; }
    public string Text { get; }
}
