namespace Fenwaith.Game;

/// <summary>Lets the player send one of seven quick chat messages to the team, with buttons or keys.</summary>
public sealed partial class PanelGameChat : Panel, IRegistered
{
    public enum MessagesEnum { Help, Attack, FollowMe, FallBack, ReturnOurFlag, Affirmative, Thanks }

    private const float FireBlockSeconds = 0.3f;

    private GameManager? _battle;
    private bool _isChatOn = true;

    /// <summary>The texts of the quick chat messages, in the same order as <see cref="MessagesEnum"/>.</summary>
    public static ImmutableArray<Phrase> QuickMessages { get; } =
        [UiText.Help, UiText.Attack, UiText.FollowMe, UiText.FallBack, UiText.ReturnOurFlag, UiText.Affirmative, UiText.ThanksTeam];

    public static PanelGameChat? Instance => Registry<PanelGameChat>.NewestComponent;

    /// <summary>The board on which the messages of the team appear.</summary>
    public required ChatBoardManager Board { get; init; }

    /// <summary>The list of quick chat messages.</summary>
    public required Node MessageList { get; init; }
    /// <summary>The button that opens the list of quick chat messages.</summary>
    public required Node OpenListButton { get; init; }

    /// <summary>The button that switches the chat off. It's shown while the chat is on.</summary>
    public required Node SwitchOffButton { get; init; }
    /// <summary>The button that switches the chat on. It's shown while the chat is off.</summary>
    public required Node SwitchOnButton { get; init; }

    /// <summary>Shows <see cref="SwitchedOnNotice"/> and <see cref="SwitchedOffNotice"/>.</summary>
    public required BriefNotice Notice { get; init; }

    /// <summary>The notice that appears after the player has switched the chat on.</summary>
    public required Node SwitchedOnNotice { get; init; }

    /// <summary>The notice that appears after the player has switched the chat off.</summary>
    public required Node SwitchedOffNotice { get; init; }
    public float NoticeSeconds { get; init; } = 2;

    /// <summary>Whether a message has just been sent. Taps on the list of messages don't fire the gun for a moment.</summary>
    public bool IsFireBlocked { get; private set; }

    public override void OnStarted() => _battle = GameManager.Instance;

    public override void OnFrame()
    {
        if (!_isChatOn && Controls.WentDown(Key.T)) SwitchOn();
        else if (OpenListButton.IsOn) ReadMessageKeys();
    }

    private void ReadMessageKeys()
    {
        if (Controls.WentDown(Key.T)) ToggleMessageList();
        if (!MessageList.IsOn) return;
        for (var i = 0; i < QuickMessages.Length; i++)
            if (Controls.WentDown(Key.Digit1 + i)) Send((MessagesEnum)i);
        if (Controls.WentDown(Key.Digit1 + QuickMessages.Length)) SwitchOff();
    }

    /// <summary>Shows the button for quick chat messages if the player has switched the chat on.</summary>
    public void ShowButton()
    {
        if (_isChatOn) OpenListButton.IsOn = true;
    }

    public void HideButtons() => OpenListButton.IsOn = MessageList.IsOn = false;
    public void ToggleMessageList() => MessageList.IsOn = !MessageList.IsOn;

    public void Send(MessagesEnum message)
    {
        Begin(BlockFireBriefly());
        MessageList.IsOn = false;
        Board.AddChatMessage(_battle?.Vehicles.Own?.PlayerId ?? 0, (int)message);
        GameNetManager.Instance?.CallRPC_SendChatCommand((int)message);
    }

    private IEnumerator<Wait> BlockFireBriefly()
    {
        IsFireBlocked = true;
        yield return Wait.ForSeconds(FireBlockSeconds);
        IsFireBlocked = false;
    }

    /// <summary>Whether a tap is on a message that has just been sent, so it must not fire the gun.</summary>
    /// <param name="pixel">Position on the screen.</param>
    public bool BlocksTapAt(Vector2 pixel) => IsFireBlocked && MessageList.Area.Contains(pixel);

    public void SwitchOn()
    {
        SetChatOn(isOn: true);
        OpenListButton.IsOn = _battle is { IsGameStarted: true, Vehicles.Own.IsDestroyed: false };
        Notice.Show(SwitchedOnNotice, NoticeSeconds);
    }

    public void SwitchOff()
    {
        Board.ClearMessagesOnBoard();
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
