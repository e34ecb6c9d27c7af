namespace Fenwaith.Game;

/// <summary>Sends seven quick messages to the player's side, by buttons or by keys.</summary>
public sealed class PanelGameChat : Panel, IRegistered
{
    public enum MessagesEnum { Help, Attack, FollowMe, FallBack, ReturnOurFlag, Affirmative, Thanks }

    private const float timeToLockFire = 0.3f;

    private Node? CurrentMessage;
    private double LastAction;

    /// <summary>The texts of <see cref="MessagesEnum"/>, in the same order.</summary>
    public static ImmutableArray<Phrase> QuickMessages { get; } =
        [Words.Help, Words.Attack, Words.FollowMe, Words.FallBack, Words.ReturnOurFlag, Words.Affirmative, Words.ThanksTeam];

    public static PanelGameChat? Instance => Registry<PanelGameChat>.Newest;

    /// <summary>The list of messages.</summary>
    public required Node chatButtons { get; init; }
    /// <summary>Button that opens the list of messages.</summary>
    public required Node chatButton { get; init; }
    public required Node chatBoard { get; init; }

    /// <summary>Button that switches the chat off. Shown while the chat is on.</summary>
    public required Node chatOn { get; init; }
    /// <summary>Button that switches the chat on. Shown while the chat is off.</summary>
    public required Node chatOff { get; init; }

    /// <summary>Notices that are shown after switching the chat on or off.</summary>
    public Node? OnMessage { get; init; }
    public Node? OffMessage { get; init; }
    public float MessageVisibleDelay { get; init; } = 2;

    /// <summary>True just after a message was sent. Taps on the list of messages don't fire then.</summary>
    public bool IsLockFire { get; private set; }

    public override void Frame()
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

    /// <summary>Clicked while the chat is off. Switches it on.</summary>
    public void OnClickChatOffButton()
    {
        SetChat(isOn: true);
        chatButton.IsOn = GameManager.Instance is { IsGameStarted: true } battle && battle.GetMyTankController() is { IsDestroyed: false };
        ShowNotice(OnMessage);
    }

    /// <summary>Clicked while the chat is on. Switches it off.</summary>
    public void OnClickChatOnButton()
    {
        ChatBoardManager.Instance?.ClearMessagesOnBoard();
        SetChat(isOn: false);
        chatButton.IsOn = chatButtons.IsOn = false;
        ShowNotice(OffMessage);
    }

    public static string ConvertChatMessageToString(int enumInt) =>
        enumInt >= 0 && enumInt < QuickMessages.Length ? QuickMessages[enumInt] : "";

    private void Send(MessagesEnum message) => Send((int)message);

    private void Send(int message)
    {
        Begin(LockFire());
        chatButtons.IsOn = false;
        ChatBoardManager.Instance?.AddLocalChatMessage(GameManager.Instance?.GetMyPlayerId() ?? 0, message);
        GameNetManager.Instance?.CallRPC_SendChatCommand(message);
    }

    private IEnumerator<Wait> LockFire()
    {
        IsLockFire = true;
        yield return Wait.Seconds(timeToLockFire);
        IsLockFire = false;
    }

    private void SetChat(bool isOn)
    {
        chatOn.IsOn = chatBoard.IsOn = isOn;
        chatOff.IsOn = !isOn;
    }

    public void HideMessage()
    {
        CurrentMessage?.IsOn = false;
        CurrentMessage = null;
    }

    /// <summary>Shows a notice in place of any other, including those about aim assist.</summary>
    private void ShowNotice(Node? notice)
    {
        HideMessage();
        GameGuiManager.Instance?.AutoAimController?.HideMessage();
        notice?.IsOn = true;
        CurrentMessage = notice;
        LastAction = Clock.Now;
    }
}
