namespace Fenwaith.Game;

/// <summary>
/// Whether and how this process fills battles with bots. The operator changes the settings on the host's first screen. They apply until
/// the program exits.
/// </summary>
public sealed class BotHostSettings
{
    private const int MaxAccuracyPercent = 100, AccuracyStepPercent = 5;

    private readonly int[] _accuracyPercents = [75, 90, 100, 100];

    static BotHostSettings() => GameHost.GameStarting += static () => Current = new();

    public static BotHostSettings Current { get; private set; } = new();

    /// <summary>Whether this process is a bot host, which fills battles with bots.</summary>
    public bool IsActive { get; set; }

    /// <summary>
    /// Id of the vehicle that the host itself drives. The host looks for players at this vehicle's matchmaking level. 0 means a vehicle
    /// that matches the level of the waiting players.
    /// </summary>
    public int SelectedTankId { get; set; }

    /// <summary>The region in which the host looks for rooms.</summary>
    public string Region { get; set; } = AppManager.EuropeanRegion;

    /// <summary>Whether all bots drive the selected vehicle.</summary>
    public bool IsOnlyOneTankSelected { get; set; }

    /// <summary>The vehicle that all bots drive. Null if they get vehicles that match the level of the players.</summary>
    public Tank? VehicleForAllBots =>
        IsOnlyOneTankSelected && SelectedTankId != 0 ? Tanks.Get(SelectedTankId) : null;

    /// <summary>Selects the next or a previous vehicle. Before the first one comes 0, which means a vehicle that matches the players' level.</summary>
    public void ChangeVehicle(int step)
    {
        int[] vehicleIds = [0, .. Tanks.PlayableTanks.Select(static tank => tank.GetTankID())];
        var index = Math.Max(Array.IndexOf(vehicleIds, SelectedTankId), 0);
        SelectedTankId = vehicleIds[(index + step + vehicleIds.Length) % vehicleIds.Length];
    }

    /// <summary>The name that the operator has entered. Empty if the host gets a random one each time.</summary>
    public string ChosenName { get; set; } = "";

    /// <summary>The host's current name in the lobby.</summary>
    public string PlayerName { get; set; } = "";

    /// <summary>Number of battles since the program was started.</summary>
    public int GamesPlayed { get; set; }

    /// <summary>Accuracy of the bots in a league, in per cent of their normal accuracy.</summary>
    public int GetAccuracyPercent(BotLeague league) => _accuracyPercents[(int)league];

    /// <returns>The new accuracy in per cent.</returns>
    public int ChangeAccuracy(int league, int step)
    {
        var newPercent = _accuracyPercents[league] + step * AccuracyStepPercent;
        return _accuracyPercents[league] = Math.Clamp(newPercent, 0, MaxAccuracyPercent);
    }
}
