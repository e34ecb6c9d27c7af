namespace Fenwaith.Game;

/// <summary>Gold that a player earns for each medal in a battle, until the server sends other values.</summary>
public sealed class MedalRewards
{
    static MedalRewards() => GameHost.GameStarting += static () => Current = new();

    public static MedalRewards Current { get; private set; } = new();

    public int Executioner { get; set; } = 8;
    public int Defender { get; set; } = 5;
    public int AceGunner { get; set; } = 2;
    public int DroneKiller { get; set; } = 1;
}
