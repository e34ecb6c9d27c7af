namespace Fenwaith.Net;

/// <summary>What a client says about itself in its first record, after the version of the protocol.</summary>
/// <param name="PreviousConnectionId">The id of the connection that the client had before, on any server.</param>
internal sealed record ClientHello(
    string Version, string Name, Dictionary<string, string> SignInValues, long PreviousConnectionId)
{
    private const int MaxShortTextBytes = 64, MaxSignInFields = 8;

    public static ClientHello Read(ref WireReader reader)
    {
        var version = reader.ReadText(MaxShortTextBytes);
        reader.ReadText(MaxShortTextBytes); // skip the region, which the server doesn't need
        var name = reader.ReadText(Protocol.MaxNameBytes);
        var signInValues = ReadSignInValues(ref reader);
        return new(version, name, signInValues, PreviousConnectionId: reader.ReadLong());
    }

    private static Dictionary<string, string> ReadSignInValues(ref WireReader reader)
    {
        var fieldCount = reader.ReadByte();
        if (fieldCount > MaxSignInFields) reader.MarkAsFailed();
        var values = new Dictionary<string, string>();
        for (var i = 0; i < fieldCount && !reader.HasFailed; i++)
            values[reader.ReadText(MaxShortTextBytes)] = reader.ReadText(Protocol.MaxNameBytes);
        return values;
    }
}
