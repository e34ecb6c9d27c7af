namespace Fenwaith.Game;

/// <summary>Base class for parts of a screen that show and hide their nodes and can be closed.</summary>
public abstract class Panel : Component
{
    public static void Activate(Node? node) => SceneNodeUtils.Activate(node);
    public static void DeActivate(Node? node) => SceneNodeUtils.DeActivate(node);

    public virtual void OnClickBackButton() => DeActivate(Node);
}
