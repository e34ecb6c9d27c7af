namespace Fenwaith.Game;

/// <summary>Creates the records under which the player and this client's bots enter a room. See <see cref="ParticipantRecord"/>.</summary>
internal static class NewParticipant
{
    private const int PremiumBotsPercent = 40;

    /// <param name="nick">The player's nickname, including the clan's tag.</param>
    public static string CreatePlayer(string nick, int vehicleId, int cannonId, int platoonId, bool isPremium)
    {
        var uniqueTag = string.Create(CultureInfo.InvariantCulture, $"{Dice.NextInteger(100000, 999999)}{Clock.Now % 1000:f3}");
        var record = Create(nick, vehicleId, cannonId) with
        {
            PlatoonId = platoonId,
            IsPremium = isPremium,
            Skill = UserStats.Instance.Skill,
        };
        return record.Serialize(uniqueTag);
    }

    /// <param name="hostId">Number in the room of the client that will drive the bot. It is part of the record's tag.</param>
    public static string CreateBot(string nick, int vehicleId, int cannonId, int hostId)
    {
        var uniqueTag = string.Create(CultureInfo.InvariantCulture, $"{hostId}.{Dice.NextInteger(100, 999)}");
        var isPremium = Dice.NextInteger(0, 100) < PremiumBotsPercent;
        return (Create(nick, vehicleId, cannonId) with { IsPremium = isPremium }).Serialize(uniqueTag);
    }

    private static ParticipantRecord Create(string nick, int vehicleId, int cannonId) => new()
    {
        Strength = (int)(new TankVR(vehicleId).CurrentVR * ParticipantRecord.StrengthPerRating),
        Nick = nick,
        VehicleId = vehicleId,
        CannonId = cannonId,
    };
}
