namespace Fenwaith.Game;

public enum WhichObjectToDestroy { Self, Parent, ParentParent }

/// <summary>An object on the map that bursts when a vehicle drives into it.</summary>
public abstract class BurstingProp : Breakable
{
    protected sealed override void StartBreaking(int heading)
    {
        if (ExplosionManager.Instance is { } explosions) Burst(explosions, Node.Position);
        DestroyMe();
    }

    protected abstract void Burst(ExplosionManager explosions, Vector3 at);
    protected virtual void DestroyMe() => Node.Destroy();
}

public sealed class ExploHaystack : BurstingProp
{
    protected override void Burst(ExplosionManager explosions, Vector3 at) => explosions.CreateHaystackHitExplosion(at);
}

public sealed class ExploFence : BurstingProp
{
    protected override void Burst(ExplosionManager explosions, Vector3 at) => explosions.CreateFenceHitExplosion(at);
}

public sealed class ExploPlank : BurstingProp
{
    protected override void Burst(ExplosionManager explosions, Vector3 at) => explosions.CreateFenceHitExplosion(at);
}

public sealed class ExploBox : BurstingProp
{
    protected override void Burst(ExplosionManager explosions, Vector3 at) => explosions.CreateBoxHitExplosion(at);
}

public sealed class ExploBarrel : BurstingProp
{
    protected override void Burst(ExplosionManager explosions, Vector3 at) => explosions.CreateBarrelHitExplosion(at);
}

/// <summary>
/// One of a pile of sandbags. It can destroy the parent node instead of its own, so that the whole pile disappears at once.
/// </summary>
public sealed class ExploSandbags : BurstingProp
{
    public WhichObjectToDestroy onCollisionDestroy { get; set; }

    protected override void Burst(ExplosionManager explosions, Vector3 at) => explosions.CreateSandbagsHitExplosion(at);

    protected override void DestroyMe()
    {
        var gone = Node;
        for (var levels = (int)onCollisionDestroy; levels > 0 && gone.Parent != null; levels--) gone = gone.Parent;
        gone.Destroy();
    }
}
