namespace Fenwaith.Game;

/// <summary>Finds the managers of a map's effects.</summary>
public static class GameManagers
{
    private static Node? _managers;

    static GameManagers() => GameHost.Fresh += static () => _managers = null;

    public static Node? Managers => _managers.OrNone() ?? (_managers = Scenes.Find("Managers"));

    public static Node? FindFootPrintManager() => Find("FootPrintManager");
    public static Node? FindExploManager() => Find("ExploManager");
    public static Node? FindEffectManager() => Find("EffectManager");

    private static Node? Find(string name) => Managers is { } managers ? SceneNodeUtils.GetChildByName(managers, name) : null;
}
