namespace Fenwaith.Game;

/// <summary>What is left of a destroyed vehicle: its burnt model with the guns, smoke, and flying debris.</summary>
public sealed class VehicleWreck(VehicleController vehicle)
{
    private const float SmokeSeconds = 10;

    /// <summary>The model that replaces the intact one when the vehicle is destroyed.</summary>
    public Node? Model { get; set; }

    /// <summary>Flying debris of the explosion.</summary>
    public Template? Debris { get; set; }

    /// <summary>Smoke that rises from the wreck.</summary>
    public Template? Smoke { get; set; }

    /// <summary>The node at which the smoke rises.</summary>
    public Node? SmokeJoint { get; set; }

    /// <summary>Whether physics no longer moves the wreck.</summary>
    public bool IsFrozen { get; private set; }
    public bool IsAtRest => vehicle.IsDestroyed && IsFrozen;

    /// <summary>
    /// Height above the ground at which the vehicle exploded without leaving a wreck, in metres. 0 for all other vehicles. The camera looks
    /// at the ground below the explosion.
    /// </summary>
    public float ExplosionHeight { get; set; }

    /// <summary>
    /// True if the vehicle was already destroyed when this client joined the battle. In that case its explosion isn't shown.
    /// </summary>
    private bool IsOld => GameManager.Instance is { } battle && battle.Vehicles.Find(vehicle.Node) == null;

    /// <summary>Shows the wreck with the vehicle's replaceable guns, which look burnt now.</summary>
    public void Show()
    {
        if (Model == null) return;
        Model.IsOn = true;
        List<Model> burntModels = [];
        foreach (var hub in vehicle.Weapons.Hubs)
        {
            if (!hub.IsReplaceable || hub.weapon is not { } gun || hub.jointPoint is not { } joint) continue;
            if (Model.Find(joint.Name) is not { } wreckJoint) continue;
            if (wreckJoint.ChildCount > 0) wreckJoint.Child(0).Destroy();
            gun.Node.SetParent(wreckJoint, keepWorldTransform: false);
            gun.Node.GetBelow(burntModels);
        }
        foreach (var burntModel in burntModels) burntModel.OwnMaterial.SetNumber("_Burnt", 1);
    }

    /// <summary>Plays the debris, flash and sound of the explosion, whether or not a wreck is left.</summary>
    public void PlayExplosion()
    {
        if (IsOld) return;
        var debrisSeconds = GameManager.Instance?.defaultTimeToDestroyTempObject ?? 0;
        Debris?.Instantiate(vehicle.Node.Position, vehicle.Node.Rotation).Destroy(debrisSeconds);
        if (ExplosionManager.Instance is { } explosions)
            explosions.CreateExplosion(explosions.tankDeathExplo, vehicle.Joints.TurretPosition);
    }

    /// <summary>Stops physics from moving the wreck.</summary>
    public void Freeze()
    {
        IsFrozen = true;
        vehicle.UpdateKinematicState();
    }

    /// <summary>Marks the wreck as falling, until it is frozen again.</summary>
    public void Unfreeze() => IsFrozen = false;

    /// <returns>The smoke effect, which destroys itself after a while, or null if there is none.</returns>
    public Node? StartSmoke()
    {
        if (SmokeJoint == null || Smoke is not { } template || IsOld) return null;
        var smoke = template.Instantiate(SmokeJoint);
        smoke.Destroy(TemplateUtils.GetParticleDuration(template.Sample) + SmokeSeconds);
        return smoke;
    }
}
