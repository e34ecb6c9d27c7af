namespace Fenwaith.Engine;

/// <summary>A request on its way. Its result shows in a later frame.</summary>
public sealed class HttpRequest : IFinishes
{
    public bool IsFinished { get; internal set; }

    /// <summary>Empty only for an answer of success.</summary>
    public string Error { get; internal set; } = "";
    public string Text { get; internal set; } = "";
}

public static class Http
{
    public static HttpRequest Get(string address) => new();

    /// <summary>Sends ordered form fields.</summary>
    public static HttpRequest Post(string address, IEnumerable<(string Name, string Value)> fields) => new();

    internal static void Deliver() { }
}
