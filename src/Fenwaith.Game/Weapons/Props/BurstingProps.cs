namespace Fenwaith.Game;

public enum WhichObjectToDestroy { Self, Parent, ParentParent }

/// <summary>An object on the map that bursts when a vehicle drives into it.</summary>
public abstract class BurstingProp : Breakable
{
    protected sealed override void StartBreaking(int heading)
    {
        if (ExplosionManager.Instance is { } explosions) explosions.CreateExplosion(GetEffect(explosions), Node.Position);
        DestroyMe();
    }

    protected abstract Template? GetEffect(ExplosionManager explosions);
    protected virtual void DestroyMe() => Node.Destroy();
}

public sealed class ExploHaystack : BurstingProp
{
    protected override Template? GetEffect(ExplosionManager explosions) => explosions.haystackExplo;
}

public sealed class ExploFence : BurstingProp
{
    protected override Template? GetEffect(ExplosionManager explosions) => explosions.fenceExplo;
}

public sealed class ExploPlank : BurstingProp
{
    protected override Template? GetEffect(ExplosionManager explosions) => explosions.fenceExplo;
}

public sealed class ExploBox : BurstingProp
{
    protected override Template? GetEffect(ExplosionManager explosions) => explosions.boxExplo;
}

public sealed class ExploBarrel : BurstingProp
{
    protected override Template? GetEffect(ExplosionManager explosions) => explosions.barrelExplo;
}

/// <summary>
/// One of a pile of sandbags. It can destroy the parent node instead of its own, so that the whole pile disappears at once.
/// </summary>
public sealed class ExploSandbags : BurstingProp
{
    public WhichObjectToDestroy onCollisionDestroy { get; set; }

    protected override Template? GetEffect(ExplosionManager explosions) => explosions.sandbagsExplo;

    protected override void DestroyMe()
    {
        var target = Node;
        for (var levelsLeft = (int)onCollisionDestroy; levelsLeft > 0 && target.Parent != null; levelsLeft--) target = target.Parent;
        target.Destroy();
    }
}
