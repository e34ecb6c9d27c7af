namespace Fenwaith.Game;

/// <summary>What everybody has done in this battle.</summary>
public sealed class GameStats
{
    private static GameStats? _instance;

    static GameStats() => GameHost.Fresh += static () => _instance = null;

    public static GameStats Instance => _instance ??= new();

    public void PlayerFireShell(int playerId) => StillToCome.Tell(nameof(GameStats));
    public void PlayerIsKilled(int playerId, float elapsed) => StillToCome.Tell(nameof(GameStats));
    public void PlayerKilledEnemy(int playerId) => StillToCome.Tell(nameof(GameStats));
    public void PlayerHitEnemy(int playerId, int damage) => StillToCome.Tell(nameof(GameStats));
}
