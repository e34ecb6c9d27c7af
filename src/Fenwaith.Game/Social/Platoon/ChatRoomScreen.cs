using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// A screen on which friends form a platoon in a separate room. It is incomplete: friends can't answer an invitation there yet. A scene
/// can't contain both this screen and <see cref="ChatManager"/>, because they use the same connection.
/// </summary>
public sealed partial class ChatRoomScreen : Component, IRoomListener
{
    private const string RoomName = "chat_room", FriendSeparator = "*.+.*";
    private const int MaxFriends = 6;
    private const double LeaveDelaySeconds = 0.5;

    private static readonly Phrase
        _chooseFriendHint = new("Choose a friend.", "Выберите друга."),
        _waitingForAnswerHint = new("Waiting for your friend's answer.", "Ждём ответа друга."),
        _friendIsWaitingHint = new("Your friend is waiting for you.", "Друг ждёт вас."),
        _pressPlayHint = new("Press Play to begin.", "Нажмите «В бой»."),
        _friendStartsBattleHint = new("Your friend will start the battle.", "Бой начнёт ваш друг."),
        _platoonStartsHint = new("Joining the battle...", "Входим в бой...");

    public required Node teamPlayPanel { get; init; }
    public required Node teamHelpPanel { get; init; }
    public required BlinkingButton stateButton { get; init; }
    public required Node platonReadyLabel { get; init; }
    public required Node platonNotReadyLabel { get; init; }

    /// <summary>Text that tells the player what to do next.</summary>
    public required Label HintLabel { get; init; }

    /// <summary>List with a row for each name in <see cref="friendNameList"/>.</summary>
    public required RowList FriendRows { get; init; }

    /// <summary>The platoon that the player already belongs to, if any.</summary>
    private PlatoonBattle? _platoon;
    private bool _isClosed;

    /// <summary>Names of the player's friends, in alphabetical order.</summary>
    public List<string> friendNameList { get; } = [];

    public override void OnStarted()
    {
        ShowFriends(UserSettings.Instance.FriendForTeamPlay);
        Setup();
    }

    public void Setup()
    {
        GameNetwork.Client.PlayerName = PlayerNames.GetNick(UserSettings.Instance.PlayerName);
        ClearChatRoom();
        GameNetwork.ConnectToServerAndJoinLobby();
        if (TeamPlay.Platoon is not { IsOver: false } platoon) return;
        _platoon = platoon;
        ShowHint(platoon.IsLeader ? _pressPlayHint : _friendStartsBattleHint);
        stateButton.SetState(BlinkingButtonStateEnum.Green);
    }

    public void ClearChatRoom()
    {
        _isClosed = false;
        _platoon = null;
        stateButton.SetState(BlinkingButtonStateEnum.Red);
        ShowReady(isReady: false);
        ShowHint(_chooseFriendHint);
    }

    // ---- friends ----

    /// <param name="friendList">Names of friends, separated by <see cref="FriendSeparator"/>.</param>
    private void ShowFriends(string friendList)
    {
        var names = friendList.Split(FriendSeparator, StringSplitOptions.RemoveEmptyEntries);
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
        ShowFriends(UserSettings.Instance.FriendForTeamPlay);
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

    public void OnClickMakeTeamPlay()
    {
        var areBothReady = stateButton.stateButton == BlinkingButtonStateEnum.Green;
        if (areBothReady && _platoon is { IsLeader: true, Teammate: not "" }) ShowHint(_platoonStartsHint);
    }

    public void OnClickStateButton()
    {
        var isGreen = stateButton.stateButton == BlinkingButtonStateEnum.Green;
        if (!isGreen && _platoon is not { IsLeader: true }) return;
        stateButton.SetState(BlinkingButtonStateEnum.Blinking);
        ShowHint(isGreen && _platoon is { IsLeader: false } ? _friendIsWaitingHint : _waitingForAnswerHint);
    }

    private void ShowHint(Phrase hint) => HintLabel.Text = hint;

    /// <summary>Shows either the help or the screen's usual contents.</summary>
    private void ShowHelp(bool isOn)
    {
        teamHelpPanel.IsOn = isOn;
        teamPlayPanel.IsOn = !isOn;
    }

    private void ShowReady(bool isReady)
    {
        platonReadyLabel.IsOn = isReady;
        platonNotReadyLabel.IsOn = !isReady;
    }

    // ---- room events ----

    void IRoomListener.OnJoinedLobby()
    {
        if (_isClosed) GameNetwork.DisconnectFromServer();
        else GameNetwork.Client.JoinRoom(RoomName);
    }

    void IRoomListener.OnJoinFailed(RoomFailure cause, string message) => GameNetwork.Client.CreateRoom(new() { Name = RoomName });
    void IRoomListener.OnCreateFailed(RoomFailure cause, string message) => OnClickBackButton();
    void IRoomListener.OnJoinedRoom() => Log.Info($"OnJoinedRoom: {GameNetwork.Client.Room}");
    void IRoomListener.OnConnectFailed(ConnectionError cause) => ShowDisconnected();
    void IRoomListener.OnDisconnected() => ShowDisconnected();

    private void ShowDisconnected()
    {
        if (!_isClosed) WindowManager.ShowWindowOnDiconnect();
    }
}
