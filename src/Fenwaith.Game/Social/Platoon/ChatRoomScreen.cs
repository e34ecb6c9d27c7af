using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// A screen that shows the player's platoon and their friends, and what to do next. It connects to a room of its own, but sends nothing to
/// other players: they form platoons in the chat panel (see <see cref="Platoon"/>). Only a test scene contains this screen. It can't be in
/// the same scene as <see cref="ChatManager"/>, because both use the same connection.
/// </summary>
public sealed partial class ChatRoomScreen : Component, IRoomListener
{
    private const string RoomName = "chat_room", FriendSeparator = "*.+.*";
    private const int MaxFriends = 6;
    private const double DisconnectDelaySeconds = 0.5;

    private static readonly Phrase
        _chooseFriendHint = new("Choose a friend.", "Выберите друга."),
        _waitingForAnswerHint = new("Waiting for your friend's answer.", "Ждём ответа друга."),
        _friendIsWaitingHint = new("Your friend is waiting for you.", "Друг ждёт вас."),
        _pressPlayHint = new("Press Play to begin.", "Нажмите «В бой»."),
        _friendStartsBattleHint = new("Your friend will start the battle.", "Бой начнёт ваш друг."),
        _platoonStartsHint = new("Joining the battle...", "Входим в бой...");

    /// <summary>The screen's usual contents.</summary>
    public required Node Panel { get; init; }

    /// <summary>Shown instead of the usual contents when the player asks for help.</summary>
    public required Node HelpPanel { get; init; }

    /// <summary>Red without a platoon, green with one, and blinking while the player waits for their friend.</summary>
    public required BlinkingButton StateButton { get; init; }
    public required Node ReadyLabel { get; init; }
    public required Node NotReadyLabel { get; init; }

    /// <summary>Text that tells the player what to do next.</summary>
    public required Label HintLabel { get; init; }

    /// <summary>List with a row for each of the <see cref="Friends"/>.</summary>
    public required RowList FriendRows { get; init; }

    private readonly UserSettings _profile = UserSettings.Instance;
    private readonly List<string> _friends = [];

    /// <summary>The player's platoon, if any.</summary>
    private PlatoonBattle? _platoon;

    /// <summary>Whether the player has left the screen. The connection is then no longer needed.</summary>
    private bool _hasLeft;

    private static RoomClient Client => GameNetwork.Client;

    public override void OnStarted()
    {
        AddFriends(_profile.FriendForTeamPlay);
        Setup();
    }

    /// <summary>Connects to the room, and shows the player's platoon.</summary>
    public void Setup()
    {
        Client.PlayerName = PlayerNames.GetNick(_profile.PlayerName);
        ShowNoPlatoon();
        GameNetwork.ConnectToServerAndJoinLobby();
        if (TeamPlay.Platoon is not { IsOver: false } platoon) return;
        _platoon = platoon;
        HintLabel.Text = platoon.IsLeader ? _pressPlayHint : _friendStartsBattleHint;
        StateButton.SetState(BlinkingButtonStateEnum.Green);
    }

    private void ShowNoPlatoon()
    {
        _hasLeft = false;
        _platoon = null;
        StateButton.SetState(BlinkingButtonStateEnum.Red);
        ShowReady(isReady: false);
        HintLabel.Text = _chooseFriendHint;
    }

    private void ShowReady(bool isReady)
    {
        ReadyLabel.IsOn = isReady;
        NotReadyLabel.IsOn = !isReady;
    }

    private void ShowHelp(bool isOn)
    {
        HelpPanel.IsOn = isOn;
        Panel.IsOn = !isOn;
    }

    // ---- friends ----

    /// <summary>Names of the player's friends, in alphabetical order.</summary>
    public IReadOnlyList<string> Friends => _friends;

    private void AddFriends(string storedNames)
    {
        _friends.AddRange(storedNames.Split(FriendSeparator, StringSplitOptions.RemoveEmptyEntries).Order(StringComparer.CurrentCulture));
        FriendRows.Show(_friends.Count);
    }

    private void AddEmptyRow()
    {
        if (_friends.Count >= MaxFriends) return;
        _friends.Add("");
        FriendRows.Show(_friends.Count);
    }

    private void ReloadFriends()
    {
        _friends.Clear();
        AddFriends(_profile.FriendForTeamPlay);
    }

    // ---- buttons ----

    public void OnClickMakeTeamPlay()
    {
        var isPlatoonReady = StateButton.State == BlinkingButtonStateEnum.Green;
        if (isPlatoonReady && _platoon is { IsLeader: true, Teammate: not "" }) HintLabel.Text = _platoonStartsHint;
    }

    public void OnClickStateButton()
    {
        var isWaiting = StateButton.State == BlinkingButtonStateEnum.Blinking;
        if (_platoon == null || isWaiting) return;
        StateButton.SetState(BlinkingButtonStateEnum.Blinking);
        HintLabel.Text = _platoon.IsLeader ? _waitingForAnswerHint : _friendIsWaitingHint;
    }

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

    // ---- room events ----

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
