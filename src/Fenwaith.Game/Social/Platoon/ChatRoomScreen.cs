namespace Fenwaith.Game;

/// <summary>Shows the player's platoon and friends. Only a test scene without <see cref="LobbyMember"/> contains this screen.</summary>
public sealed partial class ChatRoomScreen : Component, IRoomListener
{
    private const string RoomName = "chat_room";
    private const double DisconnectDelaySeconds = 0.5;

    private static readonly Phrase
        _chooseFriendHint = new("Choose a friend.", "Выберите друга."),
        _waitingForAnswerHint = new("Waiting for your friend's answer.", "Ждём ответа друга."),
        _friendIsWaitingHint = new("Your friend is waiting for you.", "Друг ждёт вас."),
        _pressPlayHint = new("Press Play to begin.", "Нажмите «В бой»."),
        _friendStartsBattleHint = new("Your friend will start the battle.", "Бой начнёт ваш друг."),
        _platoonStartsHint = new("Joining the battle...", "Входим в бой...");

    /// <summary>Red without a platoon, green with one, and blinking while the player waits for their friend.</summary>
    public required BlinkingButton StateButton { get; init; }
    public required Node ReadyLabel { get; init; }
    public required Node NotReadyLabel { get; init; }
    public required Label HintLabel { get; init; }

    private readonly UserSettings _profile = UserSettings.Instance;

    private PlatoonBattle? _platoon;

    /// <summary>Whether the player has pressed the state button of their platoon. One of the friends then waits for the other.</summary>
    private bool _hasPressedStateButton;

    /// <summary>Whether the player has left the screen. The connection is then closed without a warning.</summary>
    private bool _hasLeft;

    private static RoomClient Client => GameNetwork.Client;

    public override void OnStarted()
    {
        LoadFriends();
        Setup();
    }

    public void Setup()
    {
        Client.PlayerName = PlayerNames.GetNick(_profile.PlayerName);
        _hasLeft = false;
        GameNetwork.ConnectToServerAndJoinLobby();
        ShowPlatoon(TeamPlay.Platoon is { IsOver: false } platoon ? platoon : null);
    }

    private void ShowPlatoon(PlatoonBattle? platoon)
    {
        _platoon = platoon;
        _hasPressedStateButton = false;
        StateButton.SetState(platoon == null ? BlinkingButtonStateEnum.Red : BlinkingButtonStateEnum.Green);
        ShowReady(isReady: false);
        if (platoon == null) HintLabel.Text = _chooseFriendHint;
        else HintLabel.Text = platoon.IsLeader ? _pressPlayHint : _friendStartsBattleHint;
    }

    private void ShowReady(bool isReady)
    {
        ReadyLabel.IsOn = isReady;
        NotReadyLabel.IsOn = !isReady;
    }

    /// <summary>Called when the player presses Play. In this screen, that only changes the hint.</summary>
    public void OnClickMakeTeamPlay()
    {
        if (_platoon == null || _hasPressedStateButton) return;
        var canStart = _platoon.IsLeader && _platoon.Teammate != "";
        if (canStart) HintLabel.Text = _platoonStartsHint;
    }

    public void OnClickStateButton()
    {
        if (_platoon == null || _hasPressedStateButton) return;
        _hasPressedStateButton = true;
        StateButton.SetState(BlinkingButtonStateEnum.Blinking);
        HintLabel.Text = _platoon.IsLeader ? _waitingForAnswerHint : _friendIsWaitingHint;
    }

    /// <summary>Leaves the platoon and the room. Called when the player goes back, and when the room can't be created.</summary>
    private void Leave()
    {
        _hasLeft = true;
        TeamPlay.Platoon = null;
        RunAfter(DisconnectDelaySeconds, static () =>
        {
            GameNetwork.DisconnectFromServer();
            Log.Info($"leave chat room {Client.State}");
        });
    }

    void IRoomListener.OnJoinedLobby()
    {
        if (_hasLeft) GameNetwork.DisconnectFromServer();
        else Client.JoinRoom(RoomName);
    }

    void IRoomListener.OnJoinFailed(RoomFailure cause, string message) => Client.CreateRoom(new() { Name = RoomName });
    void IRoomListener.OnCreateFailed(RoomFailure cause, string message) => Leave();
    void IRoomListener.OnJoinedRoom() => Log.Info($"OnJoinedRoom: {Client.Room}");
    void IRoomListener.OnConnectFailed(ConnectionError cause) => ReportDisconnected();
    void IRoomListener.OnDisconnected() => ReportDisconnected();

    private void ReportDisconnected()
    {
        if (!_hasLeft) WindowManager.ShowWindowOnDiconnect();
    }
}
