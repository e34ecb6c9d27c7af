namespace Fenwaith.Game;

// The destruction of a vehicle. Each subclass decides what is left of it.
public partial class VehicleController
{
    private const float SmokeSeconds = 10;

    /// <summary>Flying debris of the explosion.</summary>
    public Template? templateWreckExploParts { get; set; }

    /// <summary>Smoke that rises from the wreck.</summary>
    public Template? templateWreckSmokeEffect { get; set; }
    public Node? jointWreckSmokeEffect { get; set; }

    public DestroyType typeDestroyed { get; set; }

    /// <summary>Whether this is a wreck that physics no longer moves.</summary>
    public bool isTankParalized { get; set; }
    public bool IsTankDeadAndParalized => IsDestroyed && isTankParalized;

    /// <summary>Seconds from the destruction until physics stops moving the wreck.</summary>
    public virtual float MaxTimeToParalizeTank => 5;

    /// <summary>
    /// True if the vehicle was already destroyed when this client joined the battle. In that case its explosion isn't shown.
    /// </summary>
    private bool IsOldWreck => GameManager.Instance is { } battle && battle.GetTankControllerkByTransform(Node) == null;

    /// <summary>
    /// Height above the ground at which the vehicle exploded without leaving a wreck, in metres. 0 for all other vehicles. The camera looks
    /// at the ground below the explosion.
    /// </summary>
    public float ExplosionHeight { get; protected set; }

    public void DestroyTank() => DestroyTank(Node, this, shooterTank: null);

    /// <param name="vehicleNode">Node of the destroyed vehicle.</param>
    /// <param name="shooterTank">The vehicle that destroyed it, if any.</param>
    public virtual void DestroyTank(Node vehicleNode, VehicleController enemyTankController, Node? shooterTank)
    {
        if (rocketLocking is { IsEnabled: true }) rocketLocking.Unlock();
        SetCurretHP(0);
        RefreshCullCollider();
        BlobShadow?.IsOn = true; // the shadow may have been hidden with the vehicle, but the wreck is visible
        typeDestroyed = DestroyType.wreck;
        if (isMine)
        {
            ParametersController?.StopStrafing();
            _crosshairOutline.Clear(); // the player now spectates and has no crosshair
        }
        ParametersController?.StopAsap();
        GameManager.Instance?.OnVehicleDestroyed(this, shooterTank);
    }

    public virtual void Destroy()
    {
        SetCurretHP(0);
        RunAfter(MaxTimeToParalizeTank, FreezeWreck);
    }

    /// <summary>Stops physics from moving the wreck.</summary>
    public void FreezeWreck()
    {
        isTankParalized = true;
        UpdateKinematicState();
    }

    /// <summary>Moves the vehicle's replaceable guns to the wreck, and makes them look burnt.</summary>
    protected void MoveGunsToWreck(Node wreck)
    {
        List<Model> burntModels = [];
        foreach (var hub in WeaponHubs)
        {
            if (!hub.IsReplaceable || hub.weapon is not { } gun || hub.jointPoint is not { } joint) continue;
            if (wreck.Find(joint.Name) is not { } wreckJoint) continue;
            if (wreckJoint.ChildCount > 0) wreckJoint.Child(0).Destroy();
            gun.Node.SetParent(wreckJoint, keepWorldTransform: false);
            gun.Node.GetBelow(burntModels);
        }
        foreach (var model in burntModels) model.OwnMaterial.SetNumber("_Burnt", 1);
    }

    /// <summary>Plays the debris, flash and sound of the explosion, whether or not a wreck is left.</summary>
    protected void PlayExplosion()
    {
        if (IsOldWreck) return;
        var debrisSeconds = GameManager.Instance?.defaultTimeToDestroyTempObject ?? 0;
        templateWreckExploParts?.Instantiate(Node.Position, Node.Rotation).Destroy(debrisSeconds);
        ExplosionManager.Instance?.CreateTankDeathExplosion(this);
    }

    /// <returns>The smoke effect, which destroys itself after a while, or null if there is none.</returns>
    protected Node? SmokeEffect()
    {
        if (jointWreckSmokeEffect == null || templateWreckSmokeEffect is not { } template || IsOldWreck) return null;
        var smoke = template.Instantiate(jointWreckSmokeEffect);
        smoke.Destroy(TemplateUtils.GetParticleDuration(template.Sample) + SmokeSeconds);
        return smoke;
    }
}
