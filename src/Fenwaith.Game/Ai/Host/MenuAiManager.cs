namespace Fenwaith.Game;

/// <summary>First screen of a bot host, a client that fills battles with bots. After a minute without input, the host starts.</summary>
public sealed partial class MenuAiManager : Component
{
    /// <summary>Command-line option for a bot host. Its value is the key that gives the host access to the server's rooms.</summary>
    public const string HostKeyOption = "host-key";
    private const double AutoStartSeconds = 60;

    private readonly BotHostSettings _settings = BotHostSettings.Current;
    private double _autoStartTime;
    private int _shownSecondsLeft;

    public required LobbyVehicle Vehicle { get; init; }
    public required Label VehicleNameLabel { get; init; }
    public required TextEntry VehicleIdEntry { get; init; }

    /// <summary>Option that makes all bots drive the selected vehicle. Hidden while no vehicle is selected.</summary>
    public required Node SameVehicleOption { get; init; }
    public required Label RegionLabel { get; init; }

    /// <summary>The bots' accuracy in per cent, one label per league.</summary>
    public required IReadOnlyList<Label> AccuracyLabels { get; init; }
    public required Label TimeLeftLabel { get; init; }

    public override void OnCreated()
    {
        _settings.IsActive = true;
        var userSettings = UserSettings.Instance;
        userSettings.Options.IsLowQuality = true;
        userSettings.Options.IsAnnouncerOn = false;
        SetAudio(isOn: false);
    }

    public override void OnStarted()
    {
        var vehicleOption = App.GetOption("vehicle");
        if (vehicleOption != "") _settings.SelectedTankId = ConvertUtils.StringToInt(vehicleOption);

        ShowVehicleId();
        ShowVehicle();
        ShowRegion();
        for (var league = 0; league < AccuracyLabels.Count; league++) ShowAccuracy(league);
        RestartCountdown();

        var hasWindow = App.GetOption("no-window") == "";
        if (vehicleOption != "" || !hasWindow) StartHosting(); // the vehicle is chosen, or nobody can choose one
    }

    public override void OnFrame()
    {
        var secondsLeft = (int)Math.Ceiling(_autoStartTime - Clock.Now);
        if (secondsLeft <= 0) StartHosting();
        if (secondsLeft == _shownSecondsLeft) return;
        _shownSecondsLeft = secondsLeft;
        TimeLeftLabel.Text = UiText.StartsAutomatically.Format(DateTimeFormatter.ConvertTimeToMMSS(secondsLeft));
    }

    public void StartHosting()
    {
        if (!Scenes.IsChanging) GameScenes.LoadBotHostLobby();
    }

    // Each change by the operator restarts the countdown. A step is 1 for the next value, and -1 for the previous one.

    public void ChangeVehicle(int step)
    {
        _settings.ChangeVehicle(step);
        ShowVehicleId();
        ShowVehicle();
        RestartCountdown();
    }

    /// <summary>An empty entry selects vehicles that match the level of the players, and an invalid one the first vehicle.</summary>
    public void OnVehicleIdEntered()
    {
        RestartCountdown();
        if (VehicleIdEntry.Text == "")
        {
            _settings.SelectedVehicle = null;
            ShowVehicle();
            return;
        }

        var isNumber = int.TryParse(VehicleIdEntry.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var id);
        var vehicle = isNumber ? Tanks.Find(id) : null;
        _settings.SelectedVehicle = vehicle ?? Tanks.Mosquito;
        ShowVehicle();
        // After an invalid entry, a message replaces the vehicle's name.
        if (vehicle == null) VehicleNameLabel.Text = isNumber ? UiText.TankIdNotFound : UiText.EnterTankId;
    }

    public void SetSameVehicle(bool isOn)
    {
        _settings.BotsDriveSelectedVehicle = isOn;
        RestartCountdown();
    }

    public void ChangeAccuracy(int league, int step)
    {
        _settings.ChangeAccuracy((BotLeague)league, step);
        ShowAccuracy(league);
        RestartCountdown();
    }

    public void SetNick(string nick)
    {
        _settings.ChosenName = nick == "" ? "" : UserManager.MakeNickNameValid(nick);
        RestartCountdown();
    }

    /// <summary>Selects the region in which the host looks for rooms. Without a server there, the host uses its original one.</summary>
    public void ChangeRegion(int step)
    {
        _settings.Region = BotHostRegions.Step(_settings.Region, step);
        ShowRegion();
        RestartCountdown();
    }

    public void SetAudio(bool isOn)
    {
        Speaker.MasterVolume = isOn ? 0.5f : 0;
        RestartCountdown();
    }

    private void RestartCountdown() => _autoStartTime = Clock.Now + AutoStartSeconds;

    private void ShowRegion() => RegionLabel.Text = BotHostRegions.GetName(_settings.Region);

    private void ShowAccuracy(int league)
    {
        var percent = _settings.GetAccuracyPercent((BotLeague)league);
        AccuracyLabels[league].Text = percent.ToString(CultureInfo.InvariantCulture);
        Log.Info($"Aggressivity {league} is {percent} %");
    }

    private void ShowVehicleId() =>
        VehicleIdEntry.Text = _settings.SelectedVehicle?.Id.ToString(CultureInfo.InvariantCulture) ?? "";

    private void ShowVehicle()
    {
        var selectedVehicle = _settings.SelectedVehicle;
        VehicleNameLabel.Text = selectedVehicle?.Name ?? UiText.MatchedToPlayers;
        SameVehicleOption.IsOn = selectedVehicle != null;
        Vehicle.Show(selectedVehicle ?? Tanks.Mosquito);
    }
}
