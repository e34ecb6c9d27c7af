namespace Fenwaith.Game;

/// <summary>
/// The bot host's first scene: its operator chooses what the bots are like, or nothing, and the host begins by itself. The choices hold for
/// the rest of the run. A normal game never comes here.
/// </summary>
public sealed class MenuAiManager : Component
{
    /// <summary>The option of the command line that makes this game a bot host; what stands after it opens the server's rooms.</summary>
    public const string KeyOption = "host-key";

    private const double BeginsAfter = 60;
    private const int MostAggressivity = 100, StepOfAggressivity = 5;

    private static readonly ImmutableArray<int> _usualAggressivity = [75, 90, 100, 100];

    /// <summary>The first one stands for whatever fits the players.</summary>
    private static readonly ImmutableArray<Tank?> _vehicles = [null, .. Tanks.ForPlayers];

    private static readonly ImmutableArray<(string Code, Phrase Name)> _regions =
    [
        (AppManager.EuropeanRegion, Words.Europe),
        ("asia", Words.Asia),
        ("au", Words.Australia),
        ("jp", Words.Japan),
        ("us", Words.UnitedStates),
    ];

    private double _beginsAt;
    private int _secondsLeft;

    static MenuAiManager() => GameHost.Fresh += static () =>
    {
        IsActiveAI = IsOnlyOneTankSelected = false;
        SelectedTankId = GamesPlayed = 0;
        PlayerName = ChosenName = "";
        SelectedAggressivity = [.. _usualAggressivity];
    };

    /// <summary>Whether this process fills battles with bots.</summary>
    public static bool IsActiveAI { get; set; }

    /// <summary>The host's own vehicle, whose players it looks for; 0 for one that fits whoever waits.</summary>
    public static int SelectedTankId { get; set; }
    public static int SelectedWeaponId => TankManager.Instance.GetDefaultPrimaryWeapon(SelectedTankId);

    /// <summary>All bots drive that vehicle.</summary>
    public static bool IsOnlyOneTankSelected { get; set; }

    /// <summary>None when bots drive whatever fits the players.</summary>
    internal static Tank? OnlyTank => IsOnlyOneTankSelected && SelectedTankId != 0 ? TankManager.Instance.GetTank(SelectedTankId) : null;

    /// <summary>How often bots hit compared with those of a player's own game, in per cent for each <see cref="BotLeague"/>.</summary>
    public static int[] SelectedAggressivity { get; private set; } = [.. _usualAggressivity];

    /// <summary>A new one in each lobby, unless the operator has written one.</summary>
    public static string PlayerName { get; set; } = "";
    public static string ChosenName { get; private set; } = "";

    /// <summary>Battles since the start of the program.</summary>
    public static int GamesPlayed { get; set; }

    public required LobbyVehicle Vehicle { get; init; }
    public required Label tankNameLabel { get; init; }
    public required TextEntry inputTankId { get; init; }

    /// <summary>Only asked for when there is one vehicle.</summary>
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
        _beginsAt = Clock.Now + BeginsAfter;
        if (vehicle != "" || App.Option("no-window") != "") OnClickPlayButton(); // nobody has to choose, or can
    }

    public override void Frame()
    {
        var left = (int)Math.Ceiling(_beginsAt - Clock.Now);
        if (left <= 0) OnClickPlayButton();
        if (left == _secondsLeft) return;
        _secondsLeft = left;
        TimeLeft.Text = Words.BeginsByItself.With(DateTimeFormatter.ConvertTimeToMMSS(left));
    }

    public void OnClickPlayButton()
    {
        if (!Scenes.IsChanging) AppManager.LoadLobbyAiScene();
    }

    /// <param name="step">1 for the next vehicle, -1 for the one before.</param>
    public void OnSelectTankValueChanged(int step)
    {
        var place = _vehicles.IndexOf(_vehicles.FirstOrDefault(static tank => tank?.GetTankID() == SelectedTankId));
        SelectedTankId = _vehicles[(place + step + _vehicles.Length) % _vehicles.Length]?.GetTankID() ?? 0;
        ShowChoice();
    }

    /// <summary>An empty entry stands for whatever fits the players, and what is no vehicle's number for the first one.</summary>
    public void OnTankIdChange()
    {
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

    public void OnSelectOnlyOneTankValueChanged(bool isOn) => IsOnlyOneTankSelected = isOn;

    public void OnAggressivityChange(int league, int step)
    {
        var value = SelectedAggressivity[league] + step * StepOfAggressivity;
        SelectedAggressivity[league] = Math.Clamp(value, 0, MostAggressivity);
        AggressivityLabels[league].Text = SelectedAggressivity[league].ToString(CultureInfo.InvariantCulture);
        FWDebug.Log($"Aggressivity {league} is {SelectedAggressivity[league]} %");
    }

    public static void OnInputNickEdited(string nick) => ChosenName = nick == "" ? "" : UserManager.MakeNickNameValid(nick);

    /// <summary>Its rooms are on the server that the host was started with, unless the region has one of its own.</summary>
    public void OnSelectRegionValueChanged(int step)
    {
        var place = _regions.IndexOf(_regions.FirstOrDefault(static region => region.Code == AppManager.aiNetworkRegion, _regions[0]));
        (AppManager.aiNetworkRegion, RegionLabel.Text) = _regions[(place + step + _regions.Length) % _regions.Length];
    }

    public void OnToggleAudio(bool isOn) => Speaker.MasterVolume = isOn ? 0.5f : 0;

    private void ShowChoice()
    {
        inputTankId.Text = SelectedTankId == 0 ? "" : SelectedTankId.ToString(CultureInfo.InvariantCulture);
        ShowVehicle();
    }

    private void ShowVehicle()
    {
        var tank = TankManager.Instance.GetTank(SelectedTankId == 0 ? TankManager.AlwaysUnlockedTankId : SelectedTankId);
        tankNameLabel.Text = SelectedTankId == 0 ? Words.FitsPlayers : tank.Name;
        OneVehicleRow.IsOn = SelectedTankId != 0;
        Vehicle.Show(tank);
    }
}
