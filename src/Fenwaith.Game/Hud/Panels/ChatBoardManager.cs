namespace Fenwaith.Game;

/// <summary>The message board of a battle. It shows events and the team's chat. Messages disappear after a few seconds.</summary>
public sealed class ChatBoardManager : Panel, IRegistered, IBattleListener
{
    private const int secondsToHide = 5;
    private const string messageBasicColor = "ffffffff";

    private int counterLine;

    public static ChatBoardManager? Instance => Registry<ChatBoardManager>.Newest;
    public static bool IsReady => Instance != null;

    /// <summary>One label for each message, with the newest message first.</summary>
    public required IReadOnlyList<Label> chatMessages { get; init; }

    /// <summary>The dark background of the messages. Each message makes it <see cref="UnitsPerLine"/> higher.</summary>
    public Widget? Backdrop { get; init; }
    public float UnitsPerLine { get; init; } = 27.5f;
    public Speaker? Sound { get; init; }

    private int maxLines => chatMessages.Count;

    public override void Created()
    {
        ChatSecurity.Instance.Reset();
        ClearMessagesOnBoard();
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Board;

    void IBattleListener.VehicleJoined(VehicleController vehicle)
    {
        var line = Words.Joined.With(NameOf(vehicle), TankManager.Instance.ResolveNameById(vehicle.TankId));
        AddLocalInfoMessage(line, messageBasicColor, with_audio: false);
    }

    void IBattleListener.KillConfirmed(VehicleController vehicle, VehicleController? shooter)
    {
        var model = vehicle.isMine ? "" : $"  {TankManager.Instance.ResolveNameById(vehicle.TankId)}"; // players know their own model
        var line = shooter == null
            ? (vehicle.isMine ? Words.YouAreOut : Words.IsOut).With(NameOf(vehicle) + model)
            : (shooter.isMine ? Words.YouDestroy : Words.Destroys)
                .With(NameOf(shooter), NameOf(vehicle, Words.YouAsVictim) + model);
        AddLocalInfoMessage(line, messageBasicColor, with_audio: true);
    }

    public void AddRemoteChatMessage(int playerId, int msgInt)
    {
        if (ChatSecurity.Instance.IsPlayerBanned(playerId)) return;
        ChatSecurity.Instance.RegisterNextChatCall(playerId);
        if (!Node.IsLive) return;
        var sender = GameManager.Instance?.GetTankControllerByPlayerId(playerId);
        if (sender is { IsEnemy: false }) AddLocalChatMessage(playerId, msgInt);
    }

    public void AddLocalChatMessage(int playerId, int msgInt)
    {
        var text = PanelGameChat.ConvertChatMessageToString(msgInt);
        if (!Node.IsLive || text == "") return;
        HudMiniMap.Instance?.BlinkingIconByPlayerId(playerId);
        var sender = GameManager.Instance?.GetTankControllerByPlayerId(playerId);
        if (sender is { NickName: not "" }) text = $"{NameOf(sender)}: {text}";
        Add(text, messageBasicColor, with_audio: true);
    }

    /// <param name="color">The colour as eight hexadecimal digits.</param>
    public void AddLocalInfoMessage(string message, string color, bool with_audio)
    {
        if (Node.IsLive) Add(message, color, with_audio);
    }

    public void ClearMessagesOnBoard()
    {
        foreach (var line in chatMessages) line.Text = "";
        counterLine = 0;
        UpdateBackdrop();
    }

    /// <summary>Reserves the board's area, so that no other text is placed behind the messages.</summary>
    internal void ReserveArea(OtmManager manager)
    {
        if (Backdrop is not { IsLive: true, Node.Area: var area }) return;
        var (low, high) = (area.Corner(0), area.Corner(2));
        manager.ReserveArea(new((low + high) / 2, 0), high - low);
    }

    /// <summary>Returns a player's name in the colour of their team, or "You" for the player on this computer.</summary>
    internal static string NameOf(VehicleController vehicle, Phrase? you = null)
    {
        var name = vehicle.isMine ? (you ?? Words.You).ToString() : PlayerName.EscapeMarkup(vehicle.NickName);
        var color = ColorUtils.ColorToMarkup(GameConfig.ColorOf(vehicle));
        return MarkupUtils.AddRichColorToText(MarkupUtils.AddRichCodeToText(name, "b"), color);
    }

    private void Add(string text, string color, bool with_audio)
    {
        for (var i = maxLines - 1; i > 0; i--) chatMessages[i].Text = chatMessages[i - 1].Text;
        chatMessages[0].Text = MarkupUtils.AddRichColorToText(text, color);
        if (with_audio && Sound is { IsPlaying: false }) Sound.Play();
        counterLine++;
        UpdateBackdrop();
        Begin(Fade());
    }

    /// <summary>Clears the oldest message after a few seconds.</summary>
    private IEnumerator<Wait> Fade()
    {
        yield return Wait.Seconds(secondsToHide);
        if (counterLine > 0 && counterLine <= maxLines) chatMessages[counterLine - 1].Text = "";
        counterLine = Math.Max(0, counterLine - 1);
        UpdateBackdrop();
    }

    private void UpdateBackdrop()
    {
        if (Backdrop == null) return;
        var lines = maxLines;
        while (lines > 0 && chatMessages[lines - 1].Text == "") lines--;
        Backdrop.Node.IsOn = lines > 0;
        Backdrop.Node.Area.Size = Backdrop.Node.Area.Size with { Y = lines * UnitsPerLine + 12 };
    }
}
