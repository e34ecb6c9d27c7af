using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Opens a battle against bots at once, in a room that nobody else finds. It stands where the lobby will gather players, for as long
/// as there is none.
/// </summary>
public sealed class QuickBattle : Component, IRoomListener
{
    private const double SecondsToNextTry = 2, MostSecondsToSignIn = 6;
    private const int TriesAtNamedServer = 3;

    /// <summary>So many tiers bots may be below and above the player's vehicle: who has just begun shall not meet much stronger ones.</summary>
    private const int TiersBelow = 2, TiersAbove = 1;

    /// <summary>What is seen from the moment in which both sides are known.</summary>
    public const string LoadingTemplate = "2DUI/BattleBegins";

    private readonly List<string> _vehicles = [];
    private Tank _tank = Tanks.Mosquito;
    private int _tries;

    /// <summary>Empty while all goes well.</summary>
    public required Label Message { get; init; }

    /// <summary>What is seen until then.</summary>
    public required Node Screen { get; init; }

    public override void Started()
    {
        OptionsList.ApplySound();
        _tank = Chosen();
        _vehicles.Add(_tank.TemplatePath);
        Library.Prepare(_tank.TemplatePath); // while the server answers
        BackEndManager.Instance?.IsMigrated(AppManager.IsFirstStartEver);
        if (GameServer.IsShared && !GameServer.IsLeft) Begin(ConnectWhenSignedIn());
        else Connect(); // the own server asks for no account, so the battle waits for none
    }

    /// <summary>A server that others use lets in whom it knows.</summary>
    private IEnumerator<Wait> ConnectWhenSignedIn()
    {
        for (var end = Clock.Now + MostSecondsToSignIn; !BackEndManager.IsReady && Clock.Now < end;) yield return Wait.Seconds(0.1);
        Connect();
    }

    public override void Frame()
    {
        if (Controls.WentDown(Key.Escape)) AppManager.LoadMenuScene();
    }

    private static bool IsPremium => UserSettings.Instance.IsPlatinum || UserSettings.Instance.PlatinumBattles > 0;

    /// <summary>What the command line asks for goes before what the player has chosen in the game.</summary>
    private static Tank Chosen()
    {
        var wanted = ConvertUtils.StringToInt(App.Option("vehicle"));
        return TankManager.Instance.GetTank(wanted != 0 ? wanted : UserSettings.Instance.SelectedTankId);
    }

    private static int WeaponOf(Tank tank) => new TankUpgrades(tank.GetTankID()).WeaponPrimaryID is > 0 and var chosen ? chosen : tank.DefaultPrimaryWeapon;

    private void Connect()
    {
        GameNetwork.SetupLobby(UserManager.Instance.TakeMyName(), _tank.GetTankID(), WeaponOf(_tank), IsPremium); // the login may have changed the name
        GamePropertiesManager.SetOverrideBestCloudServer();
        GameNetwork.ConnectToServer();
    }

    void IRoomListener.ConnectFailed(LossCause cause)
    {
        if (GameServer.IsShared && ++_tries >= TriesAtNamedServer && !GameServer.IsLeft)
        {
            GameServer.IsLeft = true;
            TryAgain(Words.PlaysAlone, $"{cause}", Connect);
        }
        else TryAgain(cause is LossCause.SignInRefused or LossCause.WrongProtocol or LossCause.TurnedOut ? Words.ServerRefuses : Words.ServerIsSilent, $"{cause}", Connect);
    }

    void IRoomListener.CreateFailed(RoomFailure cause, string message) => TryAgain(Words.ServerHasNoRoom, $"{cause} {message}", CreateRoom);

    private void TryAgain(Phrase message, string cause, Action attempt)
    {
        Log.Info($"No battle yet: {cause}");
        Log.Tell(message);
        Message.Text = $"{message}\n{Words.EscapeLeadsBack}";
        After(SecondsToNextTry, attempt);
    }

    void IRoomListener.ConnectedToMaster() => CreateRoom();
    private static void CreateRoom() => GameNetwork.CreateRoom("", isVisible: false, GameNetwork.MaxGamePlayers);

    void IRoomListener.JoinedRoom()
    {
        var bots = new string[GameNetwork.MaxGamePlayers - 1];
        for (var i = 0; i < bots.Length; i++)
        {
            var tank = Opponent();
            _vehicles.Add(tank.TemplatePath);
            Library.Prepare(tank.TemplatePath);
            bots[i] = GameNetwork.BuildAiPlayerName(new UserName().CreateNickAI(), tank.GetTankID(), tank.DefaultPrimaryWeapon);
        }
        Announce(new(GameNetwork.NetPlayerName, Sides([GameNetwork.NetPlayerName, .. bots])), bots);
    }

    /// <summary>The room knows of the battle, so the map may ask it.</summary>
    void IRoomListener.PropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        if (!changes.TryGetValue(GameNetwork.RoomParam_StartingList, out var records) || records.Text == "" || GameNetwork.GetRoomGameScene() is not { } scene) return;
        var list = StartingList.DeSerialize(GameNetwork.NetPlayerName, records.Text);
        var player = Describe(list, GameNetwork.NetPlayerName);
        player.NickName = UserSettings.Instance.PlayerName;
        (GameConfig.Player, GameConfig.startingList, GameConfig.JoinedRoomName) = (player, list, GameNetwork.GetJoinedRoomName());
        GameConfig.ResetAiPlayers();
        GameConfig.AiPlayers.AddRange(GameNetwork.LobbyAiPlayers.Select(bot => Describe(list, bot)));
        (GameStats.Instance.NetworkPing, GameStats.Instance.RoomName) = (GameNetwork.GetNetworkPing(), GameNetwork.GetJoinedRoomName());
        GameConfig.PrepareGameSceneForLoading(scene);
        AppManager.LoadGameScene(scene);
        Begin(ShowBothSides());
        Begin(TryVehicles());
    }

    private IEnumerator<Wait> ShowBothSides()
    {
        yield return Wait.Frames(1); // where nothing has to be prepared, the battle is there by now
        Library.Find<Template>(LoadingTemplate)?.Make();
        Screen.IsOn = false;
    }

    /// <summary>The first vehicle of a kind takes several times as long to make as the next one: that is better done before the battle.</summary>
    private IEnumerator<Wait> TryVehicles()
    {
        yield return Wait.Frames(1); // the sides come first
        foreach (var path in _vehicles)
        {
            do yield return Wait.Frames(1);
            while (!Library.IsPrepared(path));
            _ = Library.Find<Template>(path)?.Sample;
        }
    }

    private static void Announce(StartingList list, string[] bots)
    {
        Dictionary<string, Value> properties = new()
        {
            [GameNetwork.RoomParam_IsClosed] = 1,
            [GameNetwork.RoomParam_StartingList] = list.Serialize(),
            [RoomPropsManager.GameResultKey] = (int)RoomGameResultEnum.InGame,
        };
        if (Array.IndexOf(AppConstant.SceneGames, App.Option("scene")) is >= 0 and var wish) properties[GameNetwork.RoomParam_MapId] = wish; // else chance has chosen
        for (var i = 0; i < bots.Length; i++) properties[string.Create(CultureInfo.InvariantCulture, $"{GameNetwork.RoomParam_AiPlayerPref}{i}")] = bots[i];
        GameNetwork.Client.Write(properties);
    }

    private Tank Opponent()
    {
        var fitting = Tanks.All.Where(tank => tank != Tanks.Test_Tank && !tank.IsAceTank && tank.Tier >= _tank.Tier - TiersBelow && tank.Tier <= _tank.Tier + TiersAbove).ToArray();
        return fitting[Dice.Whole(0, fitting.Length)];
    }

    /// <summary>Neighbours in strength stand on different sides, the stronger one now here, now there. Odd places are side A's.</summary>
    private static string[] Sides(string[] records)
    {
        Array.Sort(records, static (a, b) => string.CompareOrdinal(b, a));
        for (var i = 0; i + 1 < records.Length; i += 4) (records[i], records[i + 1]) = (records[i + 1], records[i]);
        return records;
    }

    private static GCPlayer Describe(StartingList list, string record)
    {
        var id = list.GetPlayerId(record);
        return new()
        {
            ID = id,
            IsTeamA = list.IsPlayerInTeamA(id),
            OrderInTeam = list.GetPlayerOrderInTeam(id),
            IsPlatinum = GameNetwork.DepackIsPlatinumFromNetPlayerName(record),
            TankId = GameNetwork.DepackTankIdFromNetPlayerName(record),
            WeaponId = GameNetwork.DepackWeaponIdFromNetPlayerName(record),
            NickName = GameNetwork.DepackNickNameFromNetPlayerName(record),
        };
    }
}
