namespace Fenwaith.Game;

/// <summary>The lines that tell what happens in a battle.</summary>
public sealed class ChatBoardManager : Component
{
    public static ChatBoardManager? Instance => Scenes.Find<ChatBoardManager>("ChatBoardManager");

    public void AddLocalInfoMessage(string message, string colour, bool withSound) => StillToCome.Tell(nameof(ChatBoardManager));
}
