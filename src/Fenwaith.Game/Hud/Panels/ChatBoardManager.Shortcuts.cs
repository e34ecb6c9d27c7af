namespace Fenwaith.Game;

// Shortcuts to the message board.
public sealed partial class ChatBoardManager
{
    public static bool IsReady => Instance != null;
    public IReadOnlyList<Label> chatMessages => Board.Lines;
    public Widget Background => Board.Background;
    public Speaker Sound => Board.Sound;
    public void ClearMessagesOnBoard() => Board.Clear();
}
