namespace Fenwaith.Net;

/// <summary>How the client reads a reply.</summary>
public enum ReplyKind
{
    /// <summary>The client ignores the reply, or only logs it.</summary>
    Ignored,

    /// <summary>The reply is one of the endpoint's known replies, or begins with one. Any other reply means no.</summary>
    Word,

    /// <summary>The reply is a string, a date or a number.</summary>
    Text,

    /// <summary>The reply is a single record, made of fields.</summary>
    Record,

    /// <summary>The reply is a list of records, each followed by a separator.</summary>
    List,

    /// <summary>The reply is a JSON object whose values are all strings.</summary>
    Json,

    /// <summary>The reply is a JSON object that is encrypted with the device's secret.</summary>
    EncryptedJson,

    /// <summary>The reply contains the number of prices and a field for each price, encrypted with the device's secret.</summary>
    EncryptedPrices,
}
