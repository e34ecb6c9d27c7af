namespace Fenwaith.Game;

// The end of a vehicle, which everybody sees. What is left of it is the matter of its kind.
public partial class VehicleController
{
    private const float SmokeSeconds = 10;

    /// <summary>What flies about, and what goes on smoking.</summary>
    public Template? templateWreckExploParts { get; set; }
    public Template? templateWreckSmokeEffect { get; set; }
    public Node? jointWreckSmokeEffect { get; set; }

    public DestroyType typeDestroyed { get; set; }

    /// <summary>A wreck that physics no longer moves.</summary>
    public bool isTankParalized { get; set; }
    public bool IsTankDeadAndParalized => IsDestroyed && isTankParalized;

    /// <summary>Seconds from the destruction on.</summary>
    public virtual float MaxTimeToParalizeTank => 5;

    /// <summary>
    /// It comes into the battle as a wreck: the player is late, or back from a lost connection. Its end was some time ago.
    /// </summary>
    private bool IsOldWreck => GameManager.Instance is { } battle && battle.GetTankControllerkByTransform(Node) == null;

    /// <summary>
    /// Metres from its place down to the ground, if it has burst in the air. Nothing is left there, and the flag that it had stands below.
    /// </summary>
    public float AboveRemains { get; protected set; }

    public void DestroyTank() => DestroyTank(Node, this, shooterTank: null);

    /// <param name="enemyTankTransform">The destroyed vehicle itself, as is the next one.</param>
    /// <param name="shooterTank">Who did it, if anybody.</param>
    public virtual void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank)
    {
        if (rocketLocking is { IsEnabled: true }) rocketLocking.Unlock();
        SetCurretHP(0);
        RefreshCullCollider();
        BlobShadow?.IsOn = true; // the vehicle may have been hidden, the wreck is not
        typeDestroyed = DestroyType.wreck;
        if (isMine)
        {
            ParametersController?.StopStrafing();
            _sightOutline.Lose(); // who only watches aims at nobody
        }
        ParametersController?.StopAsap();
        GameManager.Instance?.TakeOut(this, shooterTank);
    }

    public virtual void Destroy()
    {
        SetCurretHP(0);
        After(MaxTimeToParalizeTank, ComeToRest);
    }

    /// <summary>From now on physics no longer moves the wreck.</summary>
    public void ComeToRest()
    {
        isTankParalized = true;
        UpdateBodyMode();
    }

    /// <summary>The wreck has the gun that was chosen, burnt like the rest.</summary>
    protected void LeaveGuns(Node wreck)
    {
        List<Model> burnt = [];
        foreach (var hub in WeaponHubs)
        {
            if (!hub.IsReplaceable || hub.weapon is not { } gun || hub.jointPoint is not { } joint) continue;
            if (wreck.Find(joint.Name) is not { } place) continue;
            if (place.ChildCount > 0) place.Child(0).Destroy();
            gun.Node.MoveTo(place, keepPlace: false);
            gun.Node.GetBelow(burnt);
        }
        foreach (var part in burnt) part.OwnMaterial.SetNumber("_Burnt", 1);
    }

    /// <summary>What one sees and hears of the end, whatever is left.</summary>
    protected void Burst()
    {
        if (IsOldWreck) return;
        var seconds = GameManager.Instance?.defaultTimeToDestroyTempObject ?? 0;
        templateWreckExploParts?.Make(Node.Position, Node.Rotation).Destroy(seconds);
        ExplosionManager.Instance?.CreateTankDeathExplosion(this);
    }

    /// <returns>The smoke, which ends by itself.</returns>
    protected Node? SmokeEffect()
    {
        if (jointWreckSmokeEffect == null || templateWreckSmokeEffect is not { } template || IsOldWreck) return null;
        var smoke = template.Make(jointWreckSmokeEffect);
        smoke.Destroy(TemplateUtils.GetParticleDuration(template.Sample) + SmokeSeconds);
        return smoke;
    }
}
