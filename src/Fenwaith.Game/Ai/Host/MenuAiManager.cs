namespace Fenwaith.Game;

/// <summary>
/// First screen of a bot host, on which its operator can configure the bots. The host starts automatically when the operator hasn't changed
/// anything for a minute. Players never see this screen.
/// </summary>
public sealed partial class MenuAiManager : Component
{
    /// <summary>
    /// Command-line option that turns this game into a bot host. Its value is the key that gives the host access to the server's rooms.
    /// </summary>
    public const string HostKeyOption = "host-key";

    private const double AutoStartSeconds = 60;

    private static readonly ImmutableArray<(string Code, Phrase Name)> _regions =
    [
        (AppManager.EuropeanRegion, UiText.Europe),
        ("asia", UiText.Asia),
        ("au", UiText.Australia),
        ("jp", UiText.Japan),
        ("us", UiText.UnitedStates),
    ];

    private readonly BotHostSettings _settings = BotHostSettings.Current;
    private double _autoStartTime;
    private int _secondsLeft;

    public required LobbyVehicle Vehicle { get; init; }
    public required Label VehicleNameLabel { get; init; }
    public required TextEntry VehicleIdEntry { get; init; }

    /// <summary>Option that makes all bots drive the selected vehicle. Hidden while no vehicle is selected.</summary>
    public required Node SameVehicleOption { get; init; }
    public required Label RegionLabel { get; init; }
    public required IReadOnlyList<Label> AccuracyLabels { get; init; }
    public required Label TimeLeftLabel { get; init; }

    public override void OnCreated()
    {
        _settings.IsActive = true;
        UserSettings.Instance.IsGameGraphicsLowQuality = true;
        UserSettings.Instance.IsVoiceMesagesEnabled = false;
        SetAudio(isOn: false);
    }

    public override void OnStarted()
    {
        var vehicle = App.GetOption("vehicle");
        if (vehicle != "") _settings.SelectedTankId = ConvertUtils.StringToInt(vehicle);
        ShowSelection();
        ChangeRegion(step: 0);
        for (var league = 0; league < AccuracyLabels.Count; league++) ChangeAccuracy(league, step: 0);
        RestartCountdown();
        // start at once if the command line names a vehicle, or if there is no window in which to choose one
        if (vehicle != "" || App.GetOption("no-window") != "") StartHosting();
    }

    public override void OnFrame()
    {
        var secondsLeft = (int)Math.Ceiling(_autoStartTime - Clock.Now);
        if (secondsLeft <= 0) StartHosting();
        if (secondsLeft == _secondsLeft) return;
        _secondsLeft = secondsLeft;
        TimeLeftLabel.Text = UiText.StartsAutomatically.Format(DateTimeFormatter.ConvertTimeToMMSS(secondsLeft));
    }

    public void StartHosting()
    {
        if (!Scenes.IsChanging) GameScenes.LoadBotHostLobby();
    }

    /// <param name="step">1 for the next vehicle, -1 for the previous one.</param>
    public void ChangeVehicle(int step)
    {
        _settings.ChangeVehicle(step);
        ShowSelection();
        RestartCountdown();
    }

    /// <summary>
    /// Called when the operator has entered a vehicle id. An empty entry selects vehicles that match the level of the players. An invalid
    /// one selects the first vehicle.
    /// </summary>
    public void OnVehicleIdEntered()
    {
        RestartCountdown();
        if (VehicleIdEntry.Text == "")
        {
            _settings.SelectedTankId = 0;
            ShowVehicle();
            return;
        }
        var isValidNumber = int.TryParse(VehicleIdEntry.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var id);
        var isValidId = Tanks.Find(id) != null;
        _settings.SelectedTankId = isValidId ? id : TankManager.AlwaysUnlockedTankId;
        ShowVehicle();
        if (!isValidId) VehicleNameLabel.Text = isValidNumber ? UiText.TankIdNotFound : UiText.EnterTankId;
    }

    public void SetSameVehicle(bool isOn)
    {
        _settings.IsOnlyOneTankSelected = isOn;
        RestartCountdown();
    }

    public void ChangeAccuracy(int league, int step)
    {
        var newPercent = _settings.ChangeAccuracy(league, step);
        AccuracyLabels[league].Text = newPercent.ToString(CultureInfo.InvariantCulture);
        Log.Info($"Aggressivity {league} is {newPercent} %");
        RestartCountdown();
    }

    public void SetNick(string nick)
    {
        _settings.ChosenName = nick == "" ? "" : UserManager.MakeNickNameValid(nick);
        RestartCountdown();
    }

    /// <summary>
    /// Selects the region in which the host looks for rooms. For a region without a server of its own, the host uses the server that it was
    /// started with.
    /// </summary>
    public void ChangeRegion(int step)
    {
        var index = _regions.IndexOf(_regions.FirstOrDefault(region => region.Code == _settings.Region, _regions[0]));
        var newRegion = _regions[(index + step + _regions.Length) % _regions.Length];
        _settings.Region = newRegion.Code;
        RegionLabel.Text = newRegion.Name;
        RestartCountdown();
    }

    public void SetAudio(bool isOn)
    {
        Speaker.MasterVolume = isOn ? 0.5f : 0;
        RestartCountdown();
    }

    private void RestartCountdown() => _autoStartTime = Clock.Now + AutoStartSeconds;

    private void ShowSelection()
    {
        VehicleIdEntry.Text = _settings.SelectedTankId == 0 ? "" : _settings.SelectedTankId.ToString(CultureInfo.InvariantCulture);
        ShowVehicle();
    }

    private void ShowVehicle()
    {
        var isVehicleSelected = _settings.SelectedTankId != 0;
        var tank = Tanks.Get(isVehicleSelected ? _settings.SelectedTankId : TankManager.AlwaysUnlockedTankId);
        VehicleNameLabel.Text = isVehicleSelected ? tank.Name : UiText.MatchedToPlayers;
        SameVehicleOption.IsOn = isVehicleSelected;
        Vehicle.Show(tank);
    }
}
