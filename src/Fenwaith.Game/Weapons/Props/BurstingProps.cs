namespace Fenwaith.Game;

public enum WhichObjectToDestroy { Self, Parent, ParentParent }

/// <summary>An object on the map that bursts when a vehicle drives into it.</summary>
public abstract class BurstingProp(Func<ExplosionManager, Template?> getEffect) : Breakable
{
    protected sealed override void StartBreaking(int heading)
    {
        if (ExplosionManager.Instance is { } explosions) explosions.ShowEffect(getEffect(explosions), Node.Position);
        DestroyMe();
    }

    protected virtual void DestroyMe() => Node.Destroy();
}

public sealed class ExploHaystack() : BurstingProp(static explosions => explosions.HaystackSplinters);
public sealed class ExploFence() : BurstingProp(static explosions => explosions.FenceSplinters);
public sealed class ExploPlank() : BurstingProp(static explosions => explosions.FenceSplinters);
public sealed class ExploBox() : BurstingProp(static explosions => explosions.BoxSplinters);
public sealed class ExploBarrel() : BurstingProp(static explosions => explosions.BarrelExplosion);

/// <summary>One of a pile of sandbags. It can destroy a parent node instead of its own, so that the whole pile disappears.</summary>
public sealed class ExploSandbags() : BurstingProp(static explosions => explosions.SandbagSplinters)
{
    public WhichObjectToDestroy onCollisionDestroy { get; set; }

    protected override void DestroyMe()
    {
        var target = Node;
        var levelCount = (int)onCollisionDestroy;
        for (var level = 0; level < levelCount && target.Parent != null; level++) target = target.Parent;
        target.Destroy();
    }
}
