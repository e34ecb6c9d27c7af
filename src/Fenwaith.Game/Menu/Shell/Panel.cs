namespace Fenwaith.Game;

/// <summary>Base class for panels of the user interface that can be closed.</summary>
public abstract class Panel : Component
{
    public static void Activate(Node? node) => SceneNodeUtils.Activate(node);
    public static void DeActivate(Node? node) => SceneNodeUtils.DeActivate(node);

    public virtual void OnClickBackButton() => DeActivate(Node);
}
