using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// A screen on which friends form a platoon in a separate room. It is incomplete: friends can't answer an invitation there yet. A scene
/// can't contain both this screen and <see cref="ChatManager"/>, because they use the same connection.
/// </summary>
public sealed class ChatRoomScreen : Component, IRoomListener
{
    public const string chatRoomName = "chat_room", separatorFriend = "*.+.*";

    private const int MaxFriends = 6;
    private const double SecondsToLeave = 0.5;

    private static readonly Phrase
        _tapFriend = new("Choose a friend.", "Выберите друга."),
        _waitingForConfirm = new("Waiting for your friend's answer.", "Ждём ответа друга."),
        _confirmBattle = new("Your friend is waiting for you.", "Друг ждёт вас."),
        _playBattle = new("Press Play to begin.", "Нажмите «В бой»."),
        _readyForBattle = new("Your friend starts the battle.", "Бой начнёт ваш друг."),
        _startingPlatoon = new("Your platoon sets off...", "Взвод выходит...");

    public static ChatRoomScreen? Instance => Registry<ChatRoomScreen>.Newest;

    public required Node teamPlayPanel { get; init; }
    public required Node teamHelpPanel { get; init; }
    public required BlinkingButton stateButton { get; init; }
    public required Node platonReadyLabel { get; init; }
    public required Node platonNotReadyLabel { get; init; }

    /// <summary>Text that tells the player what to do next.</summary>
    public required Label Hint { get; init; }

    /// <summary>List with a row for each name in <see cref="friendNameList"/>.</summary>
    public required RowList Friends { get; init; }

    private bool _isReadyPlay, _isInvited, _isInviting, _isClosed, _isDisconnectValid;

    /// <summary>Names of the player's friends, in alphabetical order.</summary>
    public List<string> friendNameList { get; } = [];

    public override void Started()
    {
        CreateFrendsList(UserSettings.Instance.FriendForTeamPlay);
        Setup();
    }

    public void Setup()
    {
        GameNetwork.Client.PlayerName = ChatManager.CorrectPlayerName(UserSettings.Instance.PlayerName);
        ClearChatRoom();
        GameNetwork.ConnectToServerAndJoinLobby();
        if (!TeamPlay.IsOpenTeamPlay) return;
        _isInviting = TeamPlay.IsTeamPlayMaster;
        _isInvited = !TeamPlay.IsTeamPlayMaster;
        _isReadyPlay = TeamPlay.IsTeamPlayMaster;
        ShowHint(TeamPlay.IsTeamPlayMaster ? _playBattle : _readyForBattle);
        stateButton.SetState(BlinkingButtonStateEnum.Green);
    }

    public void ClearChatRoom()
    {
        _isClosed = false;
        _isReadyPlay = false;
        _isInviting = false;
        _isInvited = false;
        stateButton.SetState(BlinkingButtonStateEnum.Red);
        SetPlatonNotReady();
        ShowHint(_tapFriend);
    }

    // ---- friends ----

    public void CreateFrendsList(string friendList)
    {
        var names = friendList.Split(separatorFriend, StringSplitOptions.RemoveEmptyEntries);
        friendNameList.AddRange(names.Order(StringComparer.CurrentCulture));
        Friends.Show(friendNameList.Count);
    }

    /// <summary>Adds an empty row to the list of friends.</summary>
    public void AddUser()
    {
        if (friendNameList.Count >= MaxFriends) return;
        friendNameList.Add("");
        Friends.Show(friendNameList.Count);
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
        _isDisconnectValid = true;
        TeamPlay.LeavePlatoon();
        After(SecondsToLeave, static () =>
        {
            GameNetwork.DisconnectFromServer();
            FWDebug.Log($"leave chat room {GameNetwork.Client.State}");
        });
    }

    public void OnClickHelpButton() => ShowHelp(isOn: true);
    public void DeactivateHelpPanel() => ShowHelp(isOn: false);

    public void ActivateTeamPlay()
    {
        Setup();
        TeamPlay.IsOpenTeamPlay = true;
    }

    public void DeActivateTeamPlay()
    {
        if (teamHelpPanel.IsOn) DeactivateHelpPanel();
        else OnClickBackButton();
    }

    public void OnClickMakeTeamPlay()
    {
        var areBothReady = _isReadyPlay && stateButton.stateButton == BlinkingButtonStateEnum.Green;
        if (TeamPlay.TeamFriend != "" && areBothReady) ShowHint(_startingPlatoon);
    }

    public void OnClickStateButton()
    {
        var isGreen = stateButton.stateButton == BlinkingButtonStateEnum.Green;
        if (!isGreen && (_isInvited || !_isInviting)) return;
        stateButton.SetState(BlinkingButtonStateEnum.Blinking);
        ShowHint(isGreen && _isInvited ? _confirmBattle : _waitingForConfirm);
    }

    public void SetPlatonReady() => ShowReady(isReady: true);
    public void SetPlatonNotReady() => ShowReady(isReady: false);

    /// <summary>Called with errors from the log while debug output is on. This screen doesn't show them.</summary>
    public void AddChatMessageToList(string message) { }

    private void ShowHelp(bool isOn) => (teamHelpPanel.IsOn, teamPlayPanel.IsOn) = (isOn, !isOn);
    private void ShowReady(bool isReady) => (platonReadyLabel.IsOn, platonNotReadyLabel.IsOn) = (isReady, !isReady);
    private void ShowHint(Phrase hint) => Hint.Text = hint;

    // ---- room events ----

    void IRoomListener.JoinedLobby()
    {
        if (_isClosed) GameNetwork.DisconnectFromServer();
        else GameNetwork.JoinPrivateRoom(chatRoomName);
    }

    void IRoomListener.JoinFailed(RoomFailure cause, string message) => GameNetwork.Client.Create(new() { Name = chatRoomName });
    void IRoomListener.CreateFailed(RoomFailure cause, string message) => OnClickBackButton();
    void IRoomListener.JoinedRoom() => FWDebug.Log($"OnJoinedRoom: {GameNetwork.Client.Room}");
    void IRoomListener.ConnectFailed(LossCause cause) => ShowDisconnected();
    void IRoomListener.Disconnected() => ShowDisconnected();

    private void ShowDisconnected()
    {
        if (!_isDisconnectValid) WindowManager.ShowWindowOnDiconnect();
    }
}
