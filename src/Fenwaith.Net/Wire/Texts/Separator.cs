namespace Fenwaith.Net;

/// <summary>The separators in strings that clients and servers exchange or store. Never change them.</summary>
public static class Separator
{
    // Used in the server's replies and in messages between clients. Every record ends with its separator, including the last one.
    public const string Field = "*#%#*", Record = "*%&%*", Pair = "**%**", Clan = ";*&*;", WarTime = "#&*&#", Ranking = "<%*%>";

    /// <summary>Separates the fields of a participant's record, which is the player's name in a battle room.</summary>
    public const string Participant = ".%$%.";

    // Used in short lists of numbers, names and settings
    public const string Item = ",", Line = "\n", Group = "/", Stat = "|", Setting = "&", SettingValue = ":", Number = "x", Message = ";";
}
