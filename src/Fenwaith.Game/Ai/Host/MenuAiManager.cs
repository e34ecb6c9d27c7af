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
    public const string KeyOption = "host-key";

    private const double AutoStartSeconds = 60;
    private const int MaxAggressivity = 100, AggressivityStep = 5;

    private static readonly ImmutableArray<int> _defaultAggressivity = [75, 90, 100, 100];

    /// <summary>
    /// Vehicles that the operator can choose. The first entry, null, means a vehicle that matches the level of the players.
    /// </summary>
    private static readonly ImmutableArray<Tank?> _vehicles = [null, .. Tanks.ForPlayers];

    private static readonly ImmutableArray<(string Code, Phrase Name)> _regions =
    [
        (AppManager.EuropeanRegion, Words.Europe),
        ("asia", Words.Asia),
        ("au", Words.Australia),
        ("jp", Words.Japan),
        ("us", Words.UnitedStates),
    ];

    private double _autoStartAt;
    private int _secondsLeft;

    static MenuAiManager() => GameHost.Starting += static () =>
    {
        IsActiveAI = IsOnlyOneTankSelected = false;
        SelectedTankId = GamesPlayed = 0;
        PlayerName = ChosenName = "";
        SelectedAggressivity = [.. _defaultAggressivity];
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
    internal static Tank? OnlyTank =>
        IsOnlyOneTankSelected && SelectedTankId != 0 ? TankManager.Instance.GetTank(SelectedTankId) : null;

    /// <summary>Accuracy of the bots for each <see cref="BotLeague"/>, in per cent of their normal accuracy.</summary>
    public static int[] SelectedAggressivity { get; private set; } = [.. _defaultAggressivity];

    /// <summary>The host's name in the lobby: random each time, unless the operator has entered one.</summary>
    public static string PlayerName { get; set; } = "";
    public static string ChosenName { get; private set; } = "";

    /// <summary>Number of battles since the program was started.</summary>
    public static int GamesPlayed { get; set; }

    public required LobbyVehicle Vehicle { get; init; }
    public required Label tankNameLabel { get; init; }
    public required TextEntry inputTankId { get; init; }

    /// <summary>Option that makes all bots drive the selected vehicle. Hidden while no vehicle is selected.</summary>
    public required Node OneVehicleRow { get; init; }
    public required Label RegionLabel { get; init; }
    public required IReadOnlyList<Label> AggressivityLabels { get; init; }
    public required Label TimeLeft { get; init; }

    public override void Created()
    {
        IsActiveAI = true;
        UserSettings.Instance.IsGameGraphicsLowQuality = true;
        UserSettings.Instance.IsVoiceMesagesEnabled = false;
        OnToggleAudio(isOn: false);
    }

    public override void Started()
    {
        var vehicle = App.Option("vehicle");
        if (vehicle != "") SelectedTankId = ConvertUtils.StringToInt(vehicle);
        ShowChoice();
        OnSelectRegionValueChanged(step: 0);
        for (var league = 0; league < AggressivityLabels.Count; league++) OnAggressivityChange(league, step: 0);
        if (vehicle != "" || App.Option("no-window") != "") OnClickPlayButton(); // already chosen, or there is no window to choose in
    }

    public override void Frame()
    {
        var left = (int)Math.Ceiling(_autoStartAt - Clock.Now);
        if (left <= 0) OnClickPlayButton();
        if (left == _secondsLeft) return;
        _secondsLeft = left;
        TimeLeft.Text = Words.StartsAutomatically.With(DateTimeFormatter.ConvertTimeToMMSS(left));
    }

    private void RestartCountdown() => _autoStartAt = Clock.Now + AutoStartSeconds;

    public void OnClickPlayButton()
    {
        if (!Scenes.IsChanging) AppManager.LoadLobbyAiScene();
    }

    /// <param name="step">1 for the next vehicle, -1 for the previous one.</param>
    public void OnSelectTankValueChanged(int step)
    {
        var place = _vehicles.IndexOf(_vehicles.FirstOrDefault(static tank => tank?.GetTankID() == SelectedTankId));
        SelectedTankId = _vehicles[(place + step + _vehicles.Length) % _vehicles.Length]?.GetTankID() ?? 0;
        ShowChoice();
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
        var isNumber = int.TryParse(inputTankId.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var id);
        var isKnown = TankManager.Instance.IsTankIdValid(id);
        SelectedTankId = isKnown ? id : TankManager.AlwaysUnlockedTankId;
        ShowVehicle();
        if (!isKnown) tankNameLabel.Text = isNumber ? Words.TankIdNotFound : Words.EnterTankId;
    }

    public void OnSelectOnlyOneTankValueChanged(bool isOn)
    {
        IsOnlyOneTankSelected = isOn;
        RestartCountdown();
    }

    public void OnAggressivityChange(int league, int step)
    {
        var value = SelectedAggressivity[league] + step * AggressivityStep;
        SelectedAggressivity[league] = Math.Clamp(value, 0, MaxAggressivity);
        AggressivityLabels[league].Text = SelectedAggressivity[league].ToString(CultureInfo.InvariantCulture);
        FWDebug.Log($"Aggressivity {league} is {SelectedAggressivity[league]} %");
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
        var place = _regions.IndexOf(_regions.FirstOrDefault(static region => region.Code == AppManager.aiNetworkRegion, _regions[0]));
        (AppManager.aiNetworkRegion, RegionLabel.Text) = _regions[(place + step + _regions.Length) % _regions.Length];
        RestartCountdown();
    }

    public void OnToggleAudio(bool isOn)
    {
        Speaker.MasterVolume = isOn ? 0.5f : 0;
        RestartCountdown();
    }

    private void ShowChoice()
    {
        inputTankId.Text = SelectedTankId == 0 ? "" : SelectedTankId.ToString(CultureInfo.InvariantCulture);
        ShowVehicle();
    }

    private void ShowVehicle()
    {
        var tank = TankManager.Instance.GetTank(SelectedTankId == 0 ? TankManager.AlwaysUnlockedTankId : SelectedTankId);
        tankNameLabel.Text = SelectedTankId == 0 ? Words.MatchedToPlayers : tank.Name;
        OneVehicleRow.IsOn = SelectedTankId != 0;
        Vehicle.Show(tank);
    }
}
