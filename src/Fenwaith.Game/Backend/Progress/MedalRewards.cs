namespace Fenwaith.Game;

/// <summary>Gold that a player earns for each medal in a battle. The server can change the amounts.</summary>
public sealed class MedalRewards
{
    static MedalRewards() => GameHost.GameStarting += static () => Current = new();

    public static MedalRewards Current { get; private set; } = new();

    public int Executioner { get; private set; } = 8;
    public int Defender { get; private set; } = 5;
    public int AceGunner { get; private set; } = 2;
    public int DroneKiller { get; private set; } = 1;

    /// <param name="medal">The medal's name in the server's list. Unknown ones are ignored.</param>
    public void Set(string medal, int gold)
    {
        switch (medal)
        {
            case nameof(Executioner): Executioner = gold; break;
            case nameof(Defender): Defender = gold; break;
            case nameof(AceGunner): AceGunner = gold; break;
            case nameof(DroneKiller): DroneKiller = gold; break;
        }
    }
}
