namespace Fenwaith.Net;

/// <summary>Reads the names of clients in rooms.</summary>
/// <remarks>Each is a plain nick in the menu, and a record with vehicle and team in a battle's room.</remarks>
public static class PlayerNames
{
    // The positions of fields in a participant's record
    private const int IdField = 0, NickField = 1, VehicleField = 2, CannonField = 3, TeamField = 4;

    /// <summary>Cleans a name for the starting list, where a line feed in it would turn one player into two.</summary>
    public static string CleanName(string name) => Records.CleanText(name).Trim();

    /// <summary>Returns the nick from a name, without the clan tag.</summary>
    public static string GetNick(string name)
    {
        var fields = Records.Split(name, Separator.Participant);
        if (fields.Length == 1) return name;
        var nick = fields[NickField];
        return nick.EndsWith(']') && nick.LastIndexOf('[') is >= 0 and var tagStart ? nick[..tagStart] : nick;
    }

    /// <summary>Whether a name is a participant's record with their vehicle, and not a plain nick.</summary>
    public static bool IncludesVehicle(string name) => name.Contains(Separator.Participant, StringComparison.Ordinal);

    /// <summary>Returns the id of the client that has added a bot; 0 if the bot's record contains none.</summary>
    public static int GetBotHostId(string bot) =>
        Records.Split(bot, Separator.Participant)[IdField].Split('_', '.') is [_, var host, ..] ? ParseNumber(host) : 0;

    /// <summary>Returns the number of a participant's platoon, or of their side in a clan war; 0 for none.</summary>
    public static int GetTeam(string record) =>
        Records.Split(record, Separator.Participant) is { Length: > TeamField } fields ? ParseNumber(fields[TeamField]) : 0;

    /// <summary>Returns the tier of a participant's vehicle: the last digit of its id, where 0 stands for 10.</summary>
    public static int GetVehicleTier(string record) => GetTier(ReadId(record, VehicleField));

    /// <summary>Returns the tier of a participant's cannon. Its id is the vehicle's and two more digits.</summary>
    public static int GetCannonTier(string record) => GetTier(ReadId(record, CannonField) / 100);

    private static int GetTier(int vehicleId) => vehicleId > 0 ? (vehicleId - 1) % 10 + 1 : 1;

    private static int ReadId(string record, int field) =>
        ParseNumber(Records.Split(record, Separator.Participant).ElementAtOrDefault(field) ?? "");

    private static int ParseNumber(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
