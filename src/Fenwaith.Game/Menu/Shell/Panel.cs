namespace Fenwaith.Game;

/// <summary>A part of a screen that shows and hides its pieces and can be closed.</summary>
public abstract class Panel : Component
{
    public static void Activate(Node? node) => SceneNodeUtils.Activate(node);
    public static void DeActivate(Node? node) => SceneNodeUtils.DeActivate(node);

    public virtual void OnClickBackButton() => DeActivate(Node);
}
