namespace Fenwaith.Game;

/// <summary>The body of all robots: it is as fast as its drive says, and it bursts or leaves a wreck.</summary>
public abstract class RobotVehicleController : VehicleController
{
    /// <summary>What flies about when it bursts.</summary>
    public Template? templateWreckExploParts { get; set; }

    public override string CollidersName => "Hitcollider";
    public override string TankClashColliderName => "ClashCollider";
    public override string TankCulledColliderName => "CulledCollider";

    public override float CurrentSpeedSquare
    {
        get => IsLocal ? CurrentSpeed * CurrentSpeed : base.CurrentSpeedSquare;
        set => base.CurrentSpeedSquare = value;
    }

    public override float CurrentSpeed => ParametersController?.speed ?? 0;
    public override bool isMovingBackward() => CurrentSpeed < 0;

    public override void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank)
    {
        base.DestroyTank(enemyTankTransform, enemyTankController, shooterTank);
        isTankParalized = true;
        if (Node.Find(TankClashColliderName) is { } clash) clash.IsOn = false;
        templateWreckExploParts?.Make(Node.Position, Node.Rotation).Destroy(GameManager.Instance?.defaultTimeToDestroyTempObject ?? 0);
        if (lod0_tank != null) lod0_tank.IsOn = false;
        if (Dice.Whole(0, 2) == 0) SceneNodeUtils.DeActivate(BlobShadow);
        else LeaveWreck();
    }

    protected virtual void LeaveWreck()
    {
        if (lod0_wreck != null) lod0_wreck.IsOn = true;
    }
}
