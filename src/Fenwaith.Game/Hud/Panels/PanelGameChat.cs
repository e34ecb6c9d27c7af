namespace Fenwaith.Game;

/// <summary>Lets the player send quick chat messages to the team, or switch the chat off.</summary>
public sealed partial class PanelGameChat : Panel, IRegistered
{
    /// <summary>The quick chat messages. They are sent as numbers, so their order must not change.</summary>
    public enum MessagesEnum { Help, Attack, FollowMe, FallBack, ReturnOurFlag, Affirmative, Thanks }

    private const float FireBlockSeconds = 0.3f;

    private GameManager? _battle;
    private GameNetManager? _network;
    private bool _isChatOn = true;
    private double _fireBlockEndTime;

    /// <summary>The texts of the quick chat messages, in the order of <see cref="MessagesEnum"/>.</summary>
    public static ImmutableArray<Phrase> QuickMessages { get; } =
        [UiText.Help, UiText.Attack, UiText.FollowMe, UiText.FallBack, UiText.ReturnOurFlag, UiText.Affirmative, UiText.ThanksTeam];

    public static PanelGameChat? Instance => Registry<PanelGameChat>.NewestComponent;

    public required ChatBoardManager ChatBoard { get; init; }

    /// <summary>Opens the list of messages. Visible while the player drives a vehicle and the chat is on.</summary>
    public required Node OpenListButton { get; init; }
    public required Node MessageList { get; init; }

    /// <summary>The last row of the list, which switches the chat off.</summary>
    public required Node SwitchOffRow { get; init; }

    /// <summary>Replaces the other button while the chat is off.</summary>
    public required Node SwitchOnButton { get; init; }

    /// <summary>Shows <see cref="SwitchedOnNotice"/> and <see cref="SwitchedOffNotice"/>.</summary>
    public required BriefNotice Notice { get; init; }
    public required Node SwitchedOnNotice { get; init; }
    public required Node SwitchedOffNotice { get; init; }
    public float NoticeSeconds { get; init; } = 2;

    private bool HasJustSentMessage => Clock.Now < _fireBlockEndTime;

    /// <summary>Returns the text of a quick chat message. Empty for messages of newer versions.</summary>
    internal static string GetText(int messageIndex) =>
        messageIndex >= 0 && messageIndex < QuickMessages.Length ? QuickMessages[messageIndex] : "";

    public override void OnStarted()
    {
        _battle = GameManager.Instance;
        _network = GameNetManager.Instance;
    }

    /// <summary>The key T switches the chat on, or opens the list. Digits select a row of the list.</summary>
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

    public void ShowButton()
    {
        if (_isChatOn) OpenListButton.IsOn = true;
    }

    public void HideButtonAndList() => OpenListButton.IsOn = MessageList.IsOn = false;
    public void ToggleMessageList() => MessageList.IsOn = !MessageList.IsOn;

    public void Send(MessagesEnum message)
    {
        _fireBlockEndTime = Clock.Now + FireBlockSeconds;
        MessageList.IsOn = false;
        ChatBoard.AddChatMessage(_battle?.Vehicles.Own?.PlayerId ?? 0, (int)message);
        _network?.CallRPC_SendChatCommand((int)message);
    }

    /// <summary>Whether a tap was on the list of messages, which has just closed, and so must not fire.</summary>
    public bool BlocksTapAt(Vector2 pixel) => HasJustSentMessage && MessageList.Area.Contains(pixel);

    public void SwitchOn()
    {
        SetChatOn(isOn: true);
        OpenListButton.IsOn = _battle is { IsGameStarted: true, Vehicles.Own.IsDestroyed: false };
        Notice.Show(SwitchedOnNotice, NoticeSeconds);
    }

    public void SwitchOff()
    {
        ChatBoard.Board.Clear();
        SetChatOn(isOn: false);
        HideButtonAndList();
        Notice.Show(SwitchedOffNotice, NoticeSeconds);
    }

    private void SetChatOn(bool isOn)
    {
        _isChatOn = isOn;
        SwitchOffRow.IsOn = ChatBoard.Node.IsOn = isOn;
        SwitchOnButton.IsOn = !isOn;
    }
}
