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
    public required Node chatButtons { get; init; }
    /// <summary>The button that opens the list of quick chat messages.</summary>
    public required Node chatButton { get; init; }

    /// <summary>The button that switches the chat off. It's shown while the chat is on.</summary>
    public required Node chatOn { get; init; }
    /// <summary>The button that switches the chat on. It's shown while the chat is off.</summary>
    public required Node chatOff { get; init; }

    /// <summary>Shows <see cref="OnMessage"/> and <see cref="OffMessage"/>.</summary>
    public required BriefNotice Notice { get; init; }

    /// <summary>The notice that appears after the player has switched the chat on.</summary>
    public required Node OnMessage { get; init; }

    /// <summary>The notice that appears after the player has switched the chat off.</summary>
    public required Node OffMessage { get; init; }
    public float MessageVisibleDelay { get; init; } = 2;

    /// <summary>Whether a message has just been sent. Taps on the list of messages don't fire the gun for a moment.</summary>
    public bool IsLockFire { get; private set; }

    public override void OnStarted() => _battle = GameManager.Instance;

    public override void OnFrame()
    {
        if (!_isChatOn && Controls.WentDown(Key.T)) SwitchOn();
        else if (chatButton.IsOn) ReadMessageKeys();
    }

    private void ReadMessageKeys()
    {
        if (Controls.WentDown(Key.T)) ToggleMessageList();
        if (!chatButtons.IsOn) return;
        for (var i = 0; i < QuickMessages.Length; i++)
            if (Controls.WentDown(Key.Digit1 + i)) Send((MessagesEnum)i);
        if (Controls.WentDown(Key.Digit1 + QuickMessages.Length)) SwitchOff();
    }

    /// <summary>Shows the button for quick chat messages if the player has switched the chat on.</summary>
    public void ShowButton()
    {
        if (_isChatOn) chatButton.IsOn = true;
    }

    public void HideButtons() => chatButton.IsOn = chatButtons.IsOn = false;
    public void ToggleMessageList() => chatButtons.IsOn = !chatButtons.IsOn;

    public void Send(MessagesEnum message)
    {
        Begin(BlockFireBriefly());
        chatButtons.IsOn = false;
        Board.AddLocalChatMessage(_battle?.Vehicles.Own?.PlayerId ?? 0, (int)message);
        GameNetManager.Instance?.CallRPC_SendChatCommand((int)message);
    }

    private IEnumerator<Wait> BlockFireBriefly()
    {
        IsLockFire = true;
        yield return Wait.ForSeconds(FireBlockSeconds);
        IsLockFire = false;
    }

    /// <summary>Whether a tap is on a message that has just been sent, so it must not fire the gun.</summary>
    /// <param name="pixel">Position on the screen.</param>
    public bool BlocksTapAt(Vector2 pixel) => IsLockFire && chatButtons.Area.Contains(pixel);

    public void SwitchOn()
    {
        SetChatOn(isOn: true);
        chatButton.IsOn = _battle is { IsGameStarted: true, Vehicles.Own.IsDestroyed: false };
        Notice.Show(OnMessage, MessageVisibleDelay);
    }

    public void SwitchOff()
    {
        Board.ClearMessagesOnBoard();
        SetChatOn(isOn: false);
        HideButtons();
        Notice.Show(OffMessage, MessageVisibleDelay);
    }

    private void SetChatOn(bool isOn)
    {
        _isChatOn = isOn;
        chatOn.IsOn = Board.Node.IsOn = isOn;
        chatOff.IsOn = !isOn;
    }
}
