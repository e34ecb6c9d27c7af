namespace Fenwaith.Game;

/// <summary>What is left of a destroyed vehicle: its burnt model with the guns, smoke, and flying debris.</summary>
public sealed class VehicleWreck
{
    private const float ExtraSmokeSeconds = 10;

    public Node? Model { get; set; } // the model that replaces the intact one when the vehicle is destroyed
    public Template? Debris { get; set; }
    public Template? Smoke { get; set; }
    public Node? SmokeJoint { get; set; }
    public Body? Body { get; set; } // the vehicle's body, which physics moves until the wreck is at rest
    public bool IsAtRest { get; private set; } // whether the vehicle is a wreck that physics no longer moves

    /// <summary>Whether the vehicle was destroyed before this client joined the battle. Its explosion isn't shown then.</summary>
    public bool WasDestroyedEarlier { get; set; }

    /// <summary>Metres above the ground at which a vehicle without a wreck exploded. The camera looks at the ground below.</summary>
    public float ExplosionHeight { get; set; }

    /// <summary>Shows the wreck with the vehicle's replaceable guns, which look burnt now.</summary>
    public void ShowWithGuns(ImmutableArray<WeaponPoint> mounts)
    {
        if (Model == null) return;
        Model.IsOn = true;
        List<Model> burntModels = [];
        foreach (var mount in mounts)
        {
            if (!mount.IsReplaceable || mount.Weapon is not { } gun || mount.Joint is not { } joint) continue;
            if (Model.Find(joint.Name) is not { } wreckJoint) continue;
            if (wreckJoint.ChildCount > 0) wreckJoint.Child(0).Destroy(); // the gun of the wreck's template
            gun.Node.SetParent(wreckJoint, keepWorldTransform: false);
            gun.Node.GetBelow(burntModels);
        }
        foreach (var burntModel in burntModels) burntModel.OwnMaterial.SetNumber("_Burnt", 1);
    }

    /// <summary>Plays the debris, flash and sound of the explosion, whether or not a wreck is left.</summary>
    public void PlayExplosion(Node vehicle, Vector3 turretPosition)
    {
        if (WasDestroyedEarlier) return;
        var debrisSeconds = GameManager.Instance?.defaultTimeToDestroyTempObject ?? 0;
        Debris?.Instantiate(vehicle.Position, vehicle.Rotation).Destroy(debrisSeconds);
        if (ExplosionManager.Instance is { } explosions)
            explosions.ShowEffect(explosions.VehicleExplosion, turretPosition);
    }

    public void Freeze()
    {
        IsAtRest = true;
        Body?.IsKinematic = true;
    }

    /// <summary>Called before the wreck of a flying vehicle falls to the ground. It is frozen again later.</summary>
    public void MarkAsFalling() => IsAtRest = false;

    /// <returns>The smoke effect, which destroys itself after a while, or null if there is none.</returns>
    public Node? StartSmoke()
    {
        if (SmokeJoint == null || Smoke is not { } template || WasDestroyedEarlier) return null;
        var smoke = template.Instantiate(SmokeJoint);
        smoke.Destroy(TemplateUtils.GetParticleDuration(template.Sample) + ExtraSmokeSeconds);
        return smoke;
    }
}
