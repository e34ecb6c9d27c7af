namespace Fenwaith.Net;

/// <summary>What stands between the parts of a text that games, servers or stored profiles share. None of them may change.</summary>
public static class Separator
{
    // In the server's replies and in what players' games tell each other; a record is closed by its separator, the last one too
    public const string Field = "*#%#*", Record = "*%&%*", Pair = "**%**", Clan = ";*&*;", WarTime = "#&*&#", Ranking = "<%*%>";

    /// <summary>Between the fields of a participant's record, which is his name in a room.</summary>
    public const string Participant = ".%$%.";

    // In short lists of numbers, names and settings
    public const string Item = ",", Line = "\n", Group = "/", Stat = "|", Setting = "&", SettingValue = ":", Number = "x", Message = ";";
}
