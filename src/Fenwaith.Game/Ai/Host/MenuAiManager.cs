namespace Fenwaith.Game;

/// <summary>
/// First screen of a bot host, on which its operator can configure the bots. The host starts automatically when the operator hasn't changed
/// anything for a minute. The settings apply until the program exits. Players never see this screen.
/// </summary>
public sealed class MenuAiManager : Component
{
    /// <summary>
    /// Command-line option that turns this game into a bot host. Its value is the key that gives the host access to the server's rooms.
    /// </summary>
    public const string HostKeyOption = "host-key";

    private const double AutoStartSeconds = 60;
    private const int MaxAccuracyPercent = 100, AccuracyStepPercent = 5;

    private static readonly ImmutableArray<int> _defaultAccuracyPercents = [75, 90, 100, 100];

    /// <summary>
    /// Vehicles that the operator can choose. The first entry, null, means a vehicle that matches the level of the players.
    /// </summary>
    private static readonly ImmutableArray<Tank?> _vehicles = [null, .. Tanks.PlayableTanks];

    private static readonly ImmutableArray<(string Code, Phrase Name)> _regions =
    [
        (AppManager.EuropeanRegion, UiText.Europe),
        ("asia", UiText.Asia),
        ("au", UiText.Australia),
        ("jp", UiText.Japan),
        ("us", UiText.UnitedStates),
    ];

    private double _autoStartTime;
    private int _secondsLeft;

    static MenuAiManager() => GameHost.GameStarting += static () =>
    {
        IsActiveAI = IsOnlyOneTankSelected = false;
        SelectedTankId = GamesPlayed = 0;
        PlayerName = ChosenName = "";
        AccuracyPercents = [.. _defaultAccuracyPercents];
    };

    /// <summary>Whether this process is a bot host, which fills battles with bots.</summary>
    public static bool IsActiveAI { get; set; }

    /// <summary>
    /// Id of the vehicle that the host itself drives. The host looks for players at this vehicle's matchmaking level. 0 means a vehicle
    /// that matches the level of the waiting players.
    /// </summary>
    public static int SelectedTankId { get; set; }
    public static int SelectedWeaponId => TankManager.Instance.GetDefaultPrimaryWeapon(SelectedTankId);

    /// <summary>Whether all bots drive the selected vehicle.</summary>
    public static bool IsOnlyOneTankSelected { get; set; }

    /// <summary>The vehicle that all bots drive. Null if they get vehicles that match the level of the players.</summary>
    internal static Tank? VehicleForAllBots =>
        IsOnlyOneTankSelected && SelectedTankId != 0 ? TankManager.Instance.GetTank(SelectedTankId) : null;

    /// <summary>Accuracy of the bots for each <see cref="BotLeague"/>, in per cent of their normal accuracy.</summary>
    public static int[] AccuracyPercents { get; private set; } = [.. _defaultAccuracyPercents];

    /// <summary>The host's name in the lobby: random each time, unless the operator has entered one.</summary>
    public static string PlayerName { get; set; } = "";
    public static string ChosenName { get; private set; } = "";

    /// <summary>Number of battles since the program was started.</summary>
    public static int GamesPlayed { get; set; }

    public required LobbyVehicle Vehicle { get; init; }
    public required Label tankNameLabel { get; init; }
    public required TextEntry inputTankId { get; init; }

    /// <summary>Option that makes all bots drive the selected vehicle. Hidden while no vehicle is selected.</summary>
    public required Node SameVehicleOption { get; init; }
    public required Label RegionLabel { get; init; }
    public required IReadOnlyList<Label> AccuracyLabels { get; init; }
    public required Label TimeLeftLabel { get; init; }

    public override void OnCreated()
    {
        IsActiveAI = true;
        UserSettings.Instance.IsGameGraphicsLowQuality = true;
        UserSettings.Instance.IsVoiceMesagesEnabled = false;
        OnToggleAudio(isOn: false);
    }

    public override void OnStarted()
    {
        var vehicle = App.GetOption("vehicle");
        if (vehicle != "") SelectedTankId = ConvertUtils.StringToInt(vehicle);
        ShowSelection();
        OnSelectRegionValueChanged(step: 0);
        for (var league = 0; league < AccuracyLabels.Count; league++) OnAccuracyChange(league, step: 0);
        RestartCountdown();
        // start at once if the command line names a vehicle, or if there is no window in which to choose one
        if (vehicle != "" || App.GetOption("no-window") != "") OnClickPlayButton();
    }

    public override void OnFrame()
    {
        var secondsLeft = (int)Math.Ceiling(_autoStartTime - Clock.Now);
        if (secondsLeft <= 0) OnClickPlayButton();
        if (secondsLeft == _secondsLeft) return;
        _secondsLeft = secondsLeft;
        TimeLeftLabel.Text = UiText.StartsAutomatically.Format(DateTimeFormatter.ConvertTimeToMMSS(secondsLeft));
    }

    public void OnClickPlayButton()
    {
        if (!Scenes.IsChanging) AppManager.LoadLobbyAiScene();
    }

    /// <param name="step">1 for the next vehicle, -1 for the previous one.</param>
    public void OnSelectTankValueChanged(int step)
    {
        var index = _vehicles.IndexOf(_vehicles.FirstOrDefault(static tank => tank?.GetTankID() == SelectedTankId));
        SelectedTankId = _vehicles[(index + step + _vehicles.Length) % _vehicles.Length]?.GetTankID() ?? 0;
        ShowSelection();
        RestartCountdown();
    }

    /// <summary>
    /// Called when the operator has entered a vehicle id. An empty entry selects vehicles that match the level of the players. An invalid
    /// one selects the first vehicle.
    /// </summary>
    public void OnTankIdChange()
    {
        RestartCountdown();
        if (inputTankId.Text == "")
        {
            SelectedTankId = 0;
            ShowVehicle();
            return;
        }
        var isValidNumber = int.TryParse(inputTankId.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var id);
        var isValidId = TankManager.Instance.IsTankIdValid(id);
        SelectedTankId = isValidId ? id : TankManager.AlwaysUnlockedTankId;
        ShowVehicle();
        if (!isValidId) tankNameLabel.Text = isValidNumber ? UiText.TankIdNotFound : UiText.EnterTankId;
    }

    public void OnSelectOnlyOneTankValueChanged(bool isOn)
    {
        IsOnlyOneTankSelected = isOn;
        RestartCountdown();
    }

    public void OnAccuracyChange(int league, int step)
    {
        var newPercent = AccuracyPercents[league] + step * AccuracyStepPercent;
        AccuracyPercents[league] = Math.Clamp(newPercent, 0, MaxAccuracyPercent);
        AccuracyLabels[league].Text = AccuracyPercents[league].ToString(CultureInfo.InvariantCulture);
        FWDebug.Log($"Aggressivity {league} is {AccuracyPercents[league]} %");
        RestartCountdown();
    }

    public void OnInputNickEdited(string nick)
    {
        ChosenName = nick == "" ? "" : UserManager.MakeNickNameValid(nick);
        RestartCountdown();
    }

    /// <summary>
    /// Selects the region in which the host looks for rooms. For a region without a server of its own, the host uses the server that it was
    /// started with.
    /// </summary>
    public void OnSelectRegionValueChanged(int step)
    {
        var index = _regions.IndexOf(_regions.FirstOrDefault(static region => region.Code == AppManager.aiNetworkRegion, _regions[0]));
        (AppManager.aiNetworkRegion, RegionLabel.Text) = _regions[(index + step + _regions.Length) % _regions.Length];
        RestartCountdown();
    }

    public void OnToggleAudio(bool isOn)
    {
        Speaker.MasterVolume = isOn ? 0.5f : 0;
        RestartCountdown();
    }

    private void RestartCountdown() => _autoStartTime = Clock.Now + AutoStartSeconds;

    private void ShowSelection()
    {
        inputTankId.Text = SelectedTankId == 0 ? "" : SelectedTankId.ToString(CultureInfo.InvariantCulture);
        ShowVehicle();
    }

    private void ShowVehicle()
    {
        var tank = TankManager.Instance.GetTank(SelectedTankId == 0 ? TankManager.AlwaysUnlockedTankId : SelectedTankId);
        tankNameLabel.Text = SelectedTankId == 0 ? UiText.MatchedToPlayers : tank.Name;
        SameVehicleOption.IsOn = SelectedTankId != 0;
        Vehicle.Show(tank);
    }
}
