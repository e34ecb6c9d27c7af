using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Lobby of a bot host: joins rooms in which players are waiting, fills the free slots with bots and enters the battle with them. After a
/// failure, it tries again a few seconds later.
/// </summary>
public sealed partial class LobbyAIManageruUI : Component, IRegistered, IRoomListener
{
    private const double ConnectRetrySeconds = 5, SearchRetrySeconds = 2;

    private bool _isConnected, _isLeaving;

    /// <summary>The current bot host's lobby, or null in other scenes.</summary>
    public static LobbyAIManageruUI? Instance => Registry<LobbyAIManageruUI>.NewestComponent;

    public required LobbyPanel lobbyPanel { get; init; }
    public required LobbyVehicle Vehicle { get; init; }
    public required Label nickLabel { get; init; }
    public required Label tankLabel { get; init; }

    /// <summary>Shows the number of battles since the program was started.</summary>
    public required Label gameStatsLabel { get; init; }

    /// <summary>Names of the bots in the room, one per line.</summary>
    public required Label nextAIs { get; init; }
    public required Label BotVehiclesLabel { get; init; }

    public override void OnStarted()
    {
        var chosenName = MenuAiManager.ChosenName;
        MenuAiManager.PlayerName = chosenName != "" ? chosenName : new UserName().CreateNickAI();
        nickLabel.Text = MenuAiManager.PlayerName;
        gameStatsLabel.Text = NumberFormatter.FormatGrouped(MenuAiManager.GamesPlayed);
        GameConfig.ResetAiPlayers();
        GameNetwork.DisconnectFromServer(); // an earlier battle may have left a connection open
        Connect();
    }

    public override void OnFrame()
    {
        if (!_isLeaving && !Scenes.IsChanging && GameNetwork.Client.Room is { } room) UpdateRoom(room);
    }

    public void OnClickBackButton()
    {
        _isLeaving = true;
        GameNetwork.DisconnectFromServer();
        AppManager.LoadMenuAiScene();
    }

    private void Connect()
    {
        if (_isLeaving) return;
        lobbyPanel.ShowMessage(UiText.Connecting);
        UseVehicle(MenuAiManager.SelectedTankId == 0 ? Tanks.Mosquito : TankManager.Instance.GetTank(MenuAiManager.SelectedTankId));
        GameNetwork.ConnectToServer(AppManager.aiNetworkRegion);
    }

    void IRoomListener.OnConnectedToMaster()
    {
        _isConnected = true;
        Search();
    }

    private void Search()
    {
        if (!_isConnected || _isLeaving) return;
        lobbyPanel.ShowMessage(UiText.LookingForPlayers);
        GameNetwork.AiJoinRandomRoom();
    }

    void IRoomListener.OnRandomJoinFailed(RoomFailure cause, string message) => RunAfter(SearchRetrySeconds, Search);

    void IRoomListener.OnConnectFailed(ConnectionError cause) =>
        RetryConnecting(cause == ConnectionError.SignInRefused ? UiText.HostKeyRefused : UiText.ServerNotResponding, $"{cause}");

    void IRoomListener.OnDisconnected()
    {
        if (!_isConnected) return; // the connection of an earlier battle was closed on purpose
        _isConnected = false;
        RetryConnecting(UiText.ServerNotResponding, "Disconnected");
    }

    private void RetryConnecting(Phrase message, string cause)
    {
        Log.Info($"No room to bring bots to: {cause}");
        Log.WarnPlayer(message);
        lobbyPanel.ShowMessage(message);
        RunAfter(ConnectRetrySeconds, Connect);
    }
}
