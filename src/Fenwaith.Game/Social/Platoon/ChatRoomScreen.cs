using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// A screen on which friends form a platoon in a separate room. It is incomplete: friends can't answer an invitation there yet. A scene
/// can't contain both this screen and <see cref="ChatManager"/>, because they use the same connection.
/// </summary>
public sealed class ChatRoomScreen : Component, IRoomListener
{
    private enum PlatoonRole { None, Leader, InvitedFriend }

    public const string chatRoomName = "chat_room", separatorFriend = "*.+.*";

    private const int MaxFriends = 6;
    private const double LeaveDelaySeconds = 0.5;

    private static readonly Phrase
        _chooseFriendHint = new("Choose a friend.", "Выберите друга."),
        _waitingForAnswerHint = new("Waiting for your friend's answer.", "Ждём ответа друга."),
        _friendIsWaitingHint = new("Your friend is waiting for you.", "Друг ждёт вас."),
        _pressPlayHint = new("Press Play to begin.", "Нажмите «В бой»."),
        _friendStartsBattleHint = new("Your friend will start the battle.", "Бой начнёт ваш друг."),
        _platoonStartsHint = new("Joining the battle...", "Входим в бой...");

    public static ChatRoomScreen? Instance => Registry<ChatRoomScreen>.NewestComponent;

    public required Node teamPlayPanel { get; init; }
    public required Node teamHelpPanel { get; init; }
    public required BlinkingButton stateButton { get; init; }
    public required Node platonReadyLabel { get; init; }
    public required Node platonNotReadyLabel { get; init; }

    /// <summary>Text that tells the player what to do next.</summary>
    public required Label HintLabel { get; init; }

    /// <summary>List with a row for each name in <see cref="friendNameList"/>.</summary>
    public required RowList FriendRows { get; init; }

    private PlatoonRole _role;
    private bool _isClosed;

    /// <summary>Names of the player's friends, in alphabetical order.</summary>
    public List<string> friendNameList { get; } = [];

    public override void OnStarted()
    {
        CreateFrendsList(UserSettings.Instance.FriendForTeamPlay);
        Setup();
    }

    public void Setup()
    {
        GameNetwork.Client.PlayerName = PlayerNames.GetNick(UserSettings.Instance.PlayerName);
        ClearChatRoom();
        GameNetwork.ConnectToServerAndJoinLobby();
        if (!TeamPlay.IsOpenTeamPlay) return;
        _role = TeamPlay.IsTeamPlayMaster ? PlatoonRole.Leader : PlatoonRole.InvitedFriend;
        ShowHint(TeamPlay.IsTeamPlayMaster ? _pressPlayHint : _friendStartsBattleHint);
        stateButton.SetState(BlinkingButtonStateEnum.Green);
    }

    public void ClearChatRoom()
    {
        _isClosed = false;
        _role = PlatoonRole.None;
        stateButton.SetState(BlinkingButtonStateEnum.Red);
        SetPlatonNotReady();
        ShowHint(_chooseFriendHint);
    }

    // ---- friends ----

    public void CreateFrendsList(string friendList)
    {
        var names = friendList.Split(separatorFriend, StringSplitOptions.RemoveEmptyEntries);
        friendNameList.AddRange(names.Order(StringComparer.CurrentCulture));
        FriendRows.Show(friendNameList.Count);
    }

    /// <summary>Adds an empty row to the list of friends.</summary>
    public void AddUser()
    {
        if (friendNameList.Count >= MaxFriends) return;
        friendNameList.Add("");
        FriendRows.Show(friendNameList.Count);
    }

    public void RemoveUser()
    {
        friendNameList.Clear();
        CreateFrendsList(UserSettings.Instance.FriendForTeamPlay);
    }

    // ---- buttons ----

    public void OnClickBackButton()
    {
        _isClosed = true;
        TeamPlay.Platoon = null;
        RunAfter(LeaveDelaySeconds, static () =>
        {
            GameNetwork.DisconnectFromServer();
            Log.Info($"leave chat room {GameNetwork.Client.State}");
        });
    }

    public void OnClickHelpButton() => ShowHelp(isOn: true);
    public void DeactivateHelpPanel() => ShowHelp(isOn: false);

    public void ActivateTeamPlay()
    {
        Setup();
        TeamPlay.Platoon = (TeamPlay.Platoon ?? new()) with { IsOver = false };
    }

    public void DeActivateTeamPlay()
    {
        if (teamHelpPanel.IsOn) DeactivateHelpPanel();
        else OnClickBackButton();
    }

    public void OnClickMakeTeamPlay()
    {
        var areBothReady = _role == PlatoonRole.Leader && stateButton.stateButton == BlinkingButtonStateEnum.Green;
        if (TeamPlay.TeamFriend != "" && areBothReady) ShowHint(_platoonStartsHint);
    }

    public void OnClickStateButton()
    {
        var isGreen = stateButton.stateButton == BlinkingButtonStateEnum.Green;
        if (!isGreen && _role != PlatoonRole.Leader) return;
        stateButton.SetState(BlinkingButtonStateEnum.Blinking);
        ShowHint(isGreen && _role == PlatoonRole.InvitedFriend ? _friendIsWaitingHint : _waitingForAnswerHint);
    }

    public void SetPlatonReady() => ShowReady(isReady: true);
    public void SetPlatonNotReady() => ShowReady(isReady: false);

    /// <summary>Called with errors from the log while debug output is on. This screen doesn't show them.</summary>
    public void AddChatMessageToList(string message) { }

    private void ShowHelp(bool isOn) => (teamHelpPanel.IsOn, teamPlayPanel.IsOn) = (isOn, !isOn);
    private void ShowReady(bool isReady) => (platonReadyLabel.IsOn, platonNotReadyLabel.IsOn) = (isReady, !isReady);
    private void ShowHint(Phrase hint) => HintLabel.Text = hint;

    // ---- room events ----

    void IRoomListener.OnJoinedLobby()
    {
        if (_isClosed) GameNetwork.DisconnectFromServer();
        else GameNetwork.Client.JoinRoom(chatRoomName);
    }

    void IRoomListener.OnJoinFailed(RoomFailure cause, string message) => GameNetwork.Client.CreateRoom(new() { Name = chatRoomName });
    void IRoomListener.OnCreateFailed(RoomFailure cause, string message) => OnClickBackButton();
    void IRoomListener.OnJoinedRoom() => Log.Info($"OnJoinedRoom: {GameNetwork.Client.Room}");
    void IRoomListener.OnConnectFailed(ConnectionError cause) => ShowDisconnected();
    void IRoomListener.OnDisconnected() => ShowDisconnected();

    private void ShowDisconnected()
    {
        if (!_isClosed) WindowManager.ShowWindowOnDiconnect();
    }
}
