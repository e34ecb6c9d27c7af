namespace Fenwaith.Net;

/// <summary>
/// The names that clients go by. In a battle a name is a record of several fields, the second of which is the nick as others see
/// it; elsewhere the name is the nick itself.
/// </summary>
public static class PlayerNames
{
    /// <summary>The user's nick inside a name, without its clan tag.</summary>
    public static string NickOf(string name)
    {
        var fields = Records.Split(name, Separator.Participant);
        if (fields.Length == 1) return name;
        var nick = fields[1];
        return nick.EndsWith(']') && nick.LastIndexOf('[') is >= 0 and var tag ? nick[..tag] : nick;
    }
}
