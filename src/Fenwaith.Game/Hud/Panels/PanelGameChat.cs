namespace Fenwaith.Game;

/// <summary>Lets the player send one of seven quick chat messages to the team, with buttons or keys.</summary>
public sealed class PanelGameChat : Panel, IRegistered
{
    public enum MessagesEnum { Help, Attack, FollowMe, FallBack, ReturnOurFlag, Affirmative, Thanks }

    private const float timeToLockFire = 0.3f;

    private Node? CurrentMessage;
    private double LastAction;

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
        if (CurrentMessage != null && Clock.Now >= LastAction + MessageVisibleDelay) HideMessage();
        if (chatOff.IsOn && Controls.WentDown(Key.T))
        {
            OnClickChatOffButton();
            return;
        }
        if (!chatButton.IsOn) return;
        if (Controls.WentDown(Key.T)) OnClickCommandsButton();
        if (!chatButtons.IsOn) return;
        for (var i = 0; i < QuickMessages.Length; i++)
            if (Controls.WentDown(Key.Digit1 + i)) Send(i);
        if (Controls.WentDown(Key.Digit1 + QuickMessages.Length)) OnClickChatOnButton();
    }

    public void OnClickCommandsButton() => chatButtons.IsOn = !chatButtons.IsOn;
    public void OnClickHelpButton() => Send(MessagesEnum.Help);
    public void OnClickAttackButton() => Send(MessagesEnum.Attack);
    public void OnClickFollowMeButton() => Send(MessagesEnum.FollowMe);
    public void OnClickFallbackButton() => Send(MessagesEnum.FallBack);
    public void OnClickReturnOurFlagButton() => Send(MessagesEnum.ReturnOurFlag);
    public void OnClickAffirmativeButton() => Send(MessagesEnum.Affirmative);
    public void OnClickThanksButton() => Send(MessagesEnum.Thanks);

    /// <summary>Switches the chat on. The player has clicked the button that's shown while it's off.</summary>
    public void OnClickChatOffButton()
    {
        SetChatEnabled(isEnabled: true);
        chatButton.IsOn = GameManager.Instance is { IsGameStarted: true } battle && battle.GetMyTankController() is { IsDestroyed: false };
        ShowNotice(OnMessage);
    }

    /// <summary>Switches the chat off. The player has clicked the button that's shown while it's on.</summary>
    public void OnClickChatOnButton()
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

    public void HideMessage()
    {
        CurrentMessage?.IsOn = false;
        CurrentMessage = null;
    }

    /// <summary>Shows a notice and hides any other one, including those about aim assist.</summary>
    private void ShowNotice(Node? notice)
    {
        HideMessage();
        GameGuiManager.Instance?.AutoAimController?.HideMessage();
        notice?.IsOn = true;
        CurrentMessage = notice;
        LastAction = Clock.Now;
    }
}
