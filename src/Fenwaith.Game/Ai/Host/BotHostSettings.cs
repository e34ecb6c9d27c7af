namespace Fenwaith.Game;

/// <summary>Whether this process is a bot host, which fills battles with bots, and how it does so. None of this is saved.</summary>
public sealed class BotHostSettings
{
    private const int MaxAccuracyPercent = 100, AccuracyStepPercent = 5;

    private readonly Dictionary<BotLeague, int> _accuracyPercents = new()
    {
        [BotLeague.Novice] = 75, [BotLeague.League1] = 90, [BotLeague.League2] = 100, [BotLeague.League3] = 100,
    };

    static BotHostSettings() => GameHost.GameStarting += static () => Current = new();

    public static BotHostSettings Current { get; private set; } = new();

    public bool IsActive { get; set; }

    /// <summary>The vehicle that the host drives among players of its level. Null to drive one that matches any waiting players.</summary>
    public Tank? SelectedVehicle { get; set; }

    public int SelectedTankId
    {
        get => SelectedVehicle?.Id ?? 0;
        set => SelectedVehicle = value == 0 ? null : Tanks.Get(value);
    }

    public string Region { get; set; } = GameProperties.EuropeanRegion;

    public bool BotsDriveSelectedVehicle { get; set; }

    /// <summary>The vehicle that all bots drive. Null if they get vehicles that match the level of the players.</summary>
    public Tank? VehicleForAllBots => BotsDriveSelectedVehicle ? SelectedVehicle : null;

    /// <summary>The name that the operator has entered. Empty if the host gets a random one each time.</summary>
    public string ChosenName { get; set; } = "";
    public string PlayerName { get; set; } = "";
    public int GamesPlayed { get; set; } // number of battles since the program was started

    /// <summary>Selects the next vehicle, or the previous one. The first entry of the list selects none.</summary>
    /// <param name="step">1 or -1.</param>
    public void ChangeVehicle(int step)
    {
        Tank?[] vehicles = [null, .. Tanks.PlayableTanks];
        var index = Math.Max(Array.IndexOf(vehicles, SelectedVehicle), 0);
        SelectedVehicle = vehicles[(index + step + vehicles.Length) % vehicles.Length];
    }

    /// <summary>Accuracy of the bots in a league, in per cent of their normal accuracy.</summary>
    public int GetAccuracyPercent(BotLeague league) => _accuracyPercents[league];

    public void ChangeAccuracy(BotLeague league, int step) =>
        _accuracyPercents[league] =
            Math.Clamp(_accuracyPercents[league] + step * AccuracyStepPercent, 0, MaxAccuracyPercent);
}
