namespace Fenwaith.Game;

/// <summary>Lets the player send one of seven quick chat messages to the team, with buttons or keys.</summary>
public sealed partial class PanelGameChat : Panel, IRegistered
{
    public enum MessagesEnum { Help, Attack, FollowMe, FallBack, ReturnOurFlag, Affirmative, Thanks }

    private const float FireBlockSeconds = 0.3f;

    private readonly BriefNotice _notice = new();

    /// <summary>The texts of the quick chat messages, in the same order as <see cref="MessagesEnum"/>.</summary>
    public static ImmutableArray<Phrase> QuickMessages { get; } =
        [UiText.Help, UiText.Attack, UiText.FollowMe, UiText.FallBack, UiText.ReturnOurFlag, UiText.Affirmative, UiText.ThanksTeam];

    public static PanelGameChat? Instance => Registry<PanelGameChat>.NewestComponent;

    /// <summary>The list of quick chat messages.</summary>
    public required Node chatButtons { get; init; }
    /// <summary>The button that opens the list of quick chat messages.</summary>
    public required Node chatButton { get; init; }
    public required Node chatBoard { get; init; }

    /// <summary>The button that switches the chat off. It's shown while the chat is on.</summary>
    public required Node chatOn { get; init; }
    /// <summary>The button that switches the chat on. It's shown while the chat is off.</summary>
    public required Node chatOff { get; init; }

    /// <summary>The notice that appears after the player has switched the chat on.</summary>
    public required Node OnMessage { get; init; }

    /// <summary>The notice that appears after the player has switched the chat off.</summary>
    public required Node OffMessage { get; init; }
    public float MessageVisibleDelay { get; init; } = 2;

    /// <summary>Whether a message has just been sent. Taps on the list of messages don't fire the gun for a moment.</summary>
    public bool IsLockFire { get; private set; }

    public override void OnFrame()
    {
        _notice.Update();
        if (chatOff.IsOn && Controls.WentDown(Key.T)) SwitchOn();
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
        if (chatBoard.IsOn) chatButton.IsOn = true;
    }

    public void HideButtons() => chatButton.IsOn = chatButtons.IsOn = false;
    public void ToggleMessageList() => chatButtons.IsOn = !chatButtons.IsOn;

    public void Send(MessagesEnum message)
    {
        Begin(BlockFireBriefly());
        chatButtons.IsOn = false;
        ChatBoardManager.Instance?.AddLocalChatMessage(GameManager.Instance?.Vehicles.Own?.PlayerId ?? 0, (int)message);
        GameNetManager.Instance?.CallRPC_SendChatCommand((int)message);
    }

    private IEnumerator<Wait> BlockFireBriefly()
    {
        IsLockFire = true;
        yield return Wait.ForSeconds(FireBlockSeconds);
        IsLockFire = false;
    }

    public void SwitchOn()
    {
        chatOn.IsOn = chatBoard.IsOn = true;
        chatOff.IsOn = false;
        chatButton.IsOn = GameManager.Instance is { IsGameStarted: true } battle && battle.Vehicles.Own is { IsDestroyed: false };
        ShowNotice(OnMessage);
    }

    public void SwitchOff()
    {
        ChatBoardManager.Instance?.ClearMessagesOnBoard();
        chatOn.IsOn = chatBoard.IsOn = false;
        chatOff.IsOn = true;
        HideButtons();
        ShowNotice(OffMessage);
    }

    /// <summary>Hides the notice that the chat was switched on or off.</summary>
    public void HideNotice() => _notice.Hide();

    /// <summary>Shows a notice and hides any other one, including those about aim assist.</summary>
    private void ShowNotice(Node notice)
    {
        GameGuiManager.Instance?.AutoAimController.HideNotice();
        _notice.Show(notice, MessageVisibleDelay);
    }
}
