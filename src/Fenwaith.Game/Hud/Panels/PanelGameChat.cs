namespace Fenwaith.Game;

/// <summary>Lets the player send quick chat messages to the team. The last row of their list switches the chat off.</summary>
public sealed partial class PanelGameChat : Panel, IRegistered
{
    public enum MessagesEnum { Help, Attack, FollowMe, FallBack, ReturnOurFlag, Affirmative, Thanks }

    private const float FireBlockSeconds = 0.3f;

    private GameManager? _battle;
    private GameNetManager? _network;
    private bool _isChatOn = true;
    private double _fireBlockEndTime;

    /// <summary>The texts of the quick chat messages, in the order of <see cref="MessagesEnum"/>. Messages are sent by their index.</summary>
    public static ImmutableArray<Phrase> QuickMessages { get; } =
        [UiText.Help, UiText.Attack, UiText.FollowMe, UiText.FallBack, UiText.ReturnOurFlag, UiText.Affirmative, UiText.ThanksTeam];

    public static PanelGameChat? Instance => Registry<PanelGameChat>.NewestComponent;

    public required ChatBoardManager Board { get; init; }
    public required Node MessageList { get; init; }
    public required Node OpenListButton { get; init; }

    // Only one of the two is visible.
    public required Node SwitchOffButton { get; init; }
    public required Node SwitchOnButton { get; init; }

    /// <summary>Shows <see cref="SwitchedOnNotice"/> and <see cref="SwitchedOffNotice"/>.</summary>
    public required BriefNotice Notice { get; init; }
    public required Node SwitchedOnNotice { get; init; }
    public required Node SwitchedOffNotice { get; init; }
    public float NoticeSeconds { get; init; } = 2;

    /// <summary>Whether a message has just been sent. Taps on the list of messages don't fire the gun for a moment.</summary>
    public bool IsFireBlocked => Clock.Now < _fireBlockEndTime;

    /// <summary>Returns the text of a quick chat message. Empty if this version of the game doesn't know the message.</summary>
    internal static string GetText(int messageIndex) =>
        messageIndex >= 0 && messageIndex < QuickMessages.Length ? QuickMessages[messageIndex] : "";

    public override void OnStarted()
    {
        _battle = GameManager.Instance;
        _network = GameNetManager.Instance;
    }

    /// <summary>The key T opens the list of messages, or first switches the chat on. Digits select a row of the list.</summary>
    public override void OnFrame()
    {
        if (!_isChatOn && Controls.WentDown(Key.T)) SwitchOn();
        else if (OpenListButton.IsOn) ReadListKeys();
    }

    private void ReadListKeys()
    {
        if (Controls.WentDown(Key.T)) ToggleMessageList();
        if (!MessageList.IsOn) return;
        for (var i = 0; i < QuickMessages.Length; i++)
            if (Controls.WentDown(Key.Digit1 + i)) Send((MessagesEnum)i);
        var switchOffKey = Key.Digit1 + QuickMessages.Length; // the digit after those of the messages
        if (Controls.WentDown(switchOffKey)) SwitchOff();
    }

    /// <summary>Shows the button for quick chat messages if the player has switched the chat on.</summary>
    public void ShowButton()
    {
        if (_isChatOn) OpenListButton.IsOn = true;
    }

    /// <summary>Hides the button for quick chat messages, and closes their list.</summary>
    public void HideButtons() => OpenListButton.IsOn = MessageList.IsOn = false;
    public void ToggleMessageList() => MessageList.IsOn = !MessageList.IsOn;

    public void Send(MessagesEnum message)
    {
        _fireBlockEndTime = Clock.Now + FireBlockSeconds;
        MessageList.IsOn = false;
        Board.AddChatMessage(_battle?.Vehicles.Own?.PlayerId ?? 0, (int)message);
        _network?.CallRPC_SendChatCommand((int)message);
    }

    /// <summary>Whether a tap is on a message that has just been sent, so it must not fire the gun.</summary>
    public bool BlocksTapAt(Vector2 pixel) => IsFireBlocked && MessageList.Area.Contains(pixel);

    public void SwitchOn()
    {
        SetChatOn(isOn: true);
        OpenListButton.IsOn = _battle is { IsGameStarted: true, Vehicles.Own.IsDestroyed: false };
        Notice.Show(SwitchedOnNotice, NoticeSeconds);
    }

    public void SwitchOff()
    {
        Board.Board.Clear();
        SetChatOn(isOn: false);
        HideButtons();
        Notice.Show(SwitchedOffNotice, NoticeSeconds);
    }

    private void SetChatOn(bool isOn)
    {
        _isChatOn = isOn;
        SwitchOffButton.IsOn = Board.Node.IsOn = isOn;
        SwitchOnButton.IsOn = !isOn;
    }
}
