namespace Fenwaith.Game;

/// <summary>What the player's clan has achieved in clan wars.</summary>
internal sealed record ClanStatistics(
    int Victories, int Draws, int Forfeits, int Defeats, int DestroyedVehicles, int Damage, int Points)
{
    /// <returns>The statistics, or null if the server's reply is incomplete.</returns>
    public static ClanStatistics? Read(string reply)
    {
        var fields = new FieldReader(reply);
        var statistics = new ClanStatistics(
            fields.ReadInt(), fields.ReadInt(), fields.ReadInt(), fields.ReadInt(), fields.ReadInt(), fields.ReadInt(), fields.ReadInt());
        return fields.HasFailed ? null : statistics;
    }
}
