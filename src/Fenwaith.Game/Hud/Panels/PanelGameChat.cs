namespace Fenwaith.Game;

/// <summary>Lets the player send one of seven quick chat messages to the team, with buttons or keys.</summary>
public sealed class PanelGameChat : Panel, IRegistered
{
    public enum MessagesEnum { Help, Attack, FollowMe, FallBack, ReturnOurFlag, Affirmative, Thanks }

    private const float timeToLockFire = 0.3f;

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
    public Node? OnMessage { get; init; }

    /// <summary>The notice that appears after the player has switched the chat off.</summary>
    public Node? OffMessage { get; init; }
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
        if (Controls.WentDown(Key.T)) OnClickCommandsButton();
        if (!chatButtons.IsOn) return;
        for (var i = 0; i < QuickMessages.Length; i++)
            if (Controls.WentDown(Key.Digit1 + i)) Send(i);
        if (Controls.WentDown(Key.Digit1 + QuickMessages.Length)) SwitchOff();
    }

    public void OnClickCommandsButton() => chatButtons.IsOn = !chatButtons.IsOn;
    public void OnClickHelpButton() => Send(MessagesEnum.Help);
    public void OnClickAttackButton() => Send(MessagesEnum.Attack);
    public void OnClickFollowMeButton() => Send(MessagesEnum.FollowMe);
    public void OnClickFallbackButton() => Send(MessagesEnum.FallBack);
    public void OnClickReturnOurFlagButton() => Send(MessagesEnum.ReturnOurFlag);
    public void OnClickAffirmativeButton() => Send(MessagesEnum.Affirmative);
    public void OnClickThanksButton() => Send(MessagesEnum.Thanks);

    /// <summary>The player has clicked the button that says that the chat is off.</summary>
    public void OnClickChatOffButton() => SwitchOn();

    /// <summary>The player has clicked the button that says that the chat is on.</summary>
    public void OnClickChatOnButton() => SwitchOff();

    private void SwitchOn()
    {
        SetChatEnabled(isEnabled: true);
        chatButton.IsOn = GameManager.Instance is { IsGameStarted: true } battle && battle.GetMyTankController() is { IsDestroyed: false };
        ShowNotice(OnMessage);
    }

    private void SwitchOff()
    {
        ChatBoardManager.Instance?.ClearMessagesOnBoard();
        SetChatEnabled(isEnabled: false);
        chatButton.IsOn = chatButtons.IsOn = false;
        ShowNotice(OffMessage);
    }

    public static string ConvertChatMessageToString(int messageIndex) =>
        messageIndex >= 0 && messageIndex < QuickMessages.Length ? QuickMessages[messageIndex] : "";

    private void Send(MessagesEnum message) => Send((int)message);

    private void Send(int messageIndex)
    {
        Begin(BlockFireBriefly());
        chatButtons.IsOn = false;
        ChatBoardManager.Instance?.AddLocalChatMessage(GameManager.Instance?.GetMyPlayerId() ?? 0, messageIndex);
        GameNetManager.Instance?.CallRPC_SendChatCommand(messageIndex);
    }

    private IEnumerator<Wait> BlockFireBriefly()
    {
        IsLockFire = true;
        yield return Wait.ForSeconds(timeToLockFire);
        IsLockFire = false;
    }

    private void SetChatEnabled(bool isEnabled)
    {
        chatOn.IsOn = chatBoard.IsOn = isEnabled;
        chatOff.IsOn = !isEnabled;
    }

    /// <summary>Hides the notice that the chat was switched on or off.</summary>
    public void HideNotice() => _notice.Hide();

    /// <summary>Shows a notice and hides any other one, including those about aim assist.</summary>
    private void ShowNotice(Node? notice)
    {
        GameGuiManager.Instance?.AutoAimController?.HideNotice();
        _notice.Show(notice, MessageVisibleDelay);
    }
}
