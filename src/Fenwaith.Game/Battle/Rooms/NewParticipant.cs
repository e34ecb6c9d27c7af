namespace Fenwaith.Game;

/// <summary>Creates the records under which the player and this client's bots enter a room.</summary>
internal static class NewParticipant
{
    private const int PremiumBotsPercent = 40;

    /// <param name="nick">The player's nickname, including the clan's tag.</param>
    public static string CreatePlayer(string nick, int vehicleId, int cannonId, int platoonId, bool isPremium)
    {
        var uniqueTag = string.Create(CultureInfo.InvariantCulture, $"{Dice.NextInteger(100000, 999999)}{Clock.Now % 1000:f3}");
        return new ParticipantRecord
        {
            Strength = GetStrength(vehicleId),
            Nick = nick,
            VehicleId = vehicleId,
            CannonId = cannonId,
            PlatoonId = platoonId,
            IsPremium = isPremium,
            Skill = UserStats.Instance.Skill,
        }.Serialize(uniqueTag);
    }

    /// <param name="hostId">Number in the room of the client that will drive the bot.</param>
    public static string CreateBot(string nick, int vehicleId, int cannonId, int hostId)
    {
        var uniqueTag = string.Create(CultureInfo.InvariantCulture, $"{hostId}.{Dice.NextInteger(100, 999)}");
        return new ParticipantRecord
        {
            Strength = GetStrength(vehicleId),
            Nick = nick,
            VehicleId = vehicleId,
            CannonId = cannonId,
            IsPremium = Dice.NextInteger(0, 100) < PremiumBotsPercent,
        }.Serialize(uniqueTag);
    }

    private static int GetStrength(int vehicleId) => (int)(new TankVR(vehicleId).CurrentVR * 10);
}
