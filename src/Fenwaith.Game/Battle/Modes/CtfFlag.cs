namespace Fenwaith.Game;

/// <summary>A side's flag and its place. It stands there, or it is on a vehicle and stays on its wreck.</summary>
public sealed class CtfFlag : CtfPortal
{
    private const float MarkHeight = 7.5f, SmallOnVehicle = 0.6f, PoleInVehicle = 2, PoleInWreck = 0.8f, MostAboveGround = 200;

    /// <summary>Metres to the left of the aim at which its carrier sees it himself, and from its foot up to the aim.</summary>
    private const float BesideAim = 1, BelowAim = 2;

    /// <summary>Pole and cloth.</summary>
    public required Node Flag { get; init; }

    /// <summary>None while the flag stands in its place.</summary>
    public VehicleController? Carrier { get => field.OrNone(); internal set; }

    /// <summary>The player himself drives with it.</summary>
    public bool IsWithPlayer => Carrier is { isMine: true, IsDestroyed: false };

    /// <summary>Nobody may see the flag of somebody who is not seen himself.</summary>
    private bool IsSeen => Carrier is not { } carrier || carrier.isMine || carrier.IsDestroyed || carrier.IsSpotted || !carrier.IsEnemy;

    public override Vector3 Whereabouts => (Trophy ?? Carrier?.Node ?? Node).Position;

    /// <summary>Who brings the own one back sees where to.</summary>
    public override Vector3 MarkPlace => (IsWithPlayer && !IsEnemy ? Node.Position : Whereabouts) + new Vector3(0, MarkHeight, 0);
    public override float Taken => Claimant == null ? 0 : Math.Clamp((float)((Clock.Now - ClaimedAt) / SecondsToClaim), 0, 1);

    /// <summary>Beside the enemies' flag, once they have brought it there.</summary>
    internal Node? Trophy { get; set; }

    /// <summary>The player whose vehicle has it, as the room knows him; 0 for nobody.</summary>
    internal int Holder { get; set; }

    /// <summary>When it came to where it is.</summary>
    internal double MovedAt { get; set; }

    /// <summary>Where it was before.</summary>
    internal Vector3 TakenFrom { get; set; }

    /// <summary>Here too its carrier was seen there.</summary>
    internal bool IsTakenFairly { get; set; }

    /// <summary>Who takes it from its place, or has brought it to his own.</summary>
    internal VehicleController? Claimant { get => field.OrNone(); private set; }

    /// <summary>Until he has it or has won with it, the last one counted as 1; 0 while nobody is about it.</summary>
    public int SecondsLeft => Claimant == null ? 0 : (int)(SecondsToClaim * (1 - Taken)) + 1;
    internal double AskedAt { get; set; } = double.NegativeInfinity;

    /// <summary>Since when its carrier has been away from the battle.</summary>
    internal double? LostSince { get; set; }
    private double ClaimedAt { get; set; }
    private float SecondsToClaim { get; set; }

    private readonly List<Model> _parts = [];

    public override void Started() => Flag.GetBelow(_parts);

    public override void LateFrame()
    {
        Flag.IsOn = IsSeen;
        var carrier = Trophy == null ? Carrier : null;
        var at = Trophy ?? carrier?.Node ?? Node;
        var top = carrier?.CameraTarget?.LocalPosition.Y ?? 0;
        Flag.Place(at.ToWorld(new(0, Math.Max(0, top - PoleInVehicle), 0)), at.Rotation);
        Flag.LocalScale = new(carrier == null ? 1 : SmallOnVehicle);
        var isOnWatched = carrier != null && carrier == GameManager.Instance?.playerCamera?.Followed;
        foreach (var part in _parts) part.TurnsToGlass = !isOnWatched; // he shall see what he carries
        if (carrier is { IsDestroyed: true }) PutOnWreck(at.Position + new Vector3(0, top, 0));
        else if (carrier is { isMine: true } && Scenes.MainCamera is { } camera) PutBesideAim(carrier, camera.Node.Right);
    }

    /// <summary>Upright, however the wreck lies, and on the ground where the vehicle has burst and left none.</summary>
    private void PutOnWreck(Vector3 above)
    {
        var mask = GameLayerUtils.GetAITankRaycastLayerMask();
        if (!Rays.First(above, -Vector3.UnitY, MostAboveGround, mask, out var below)) return;
        Flag.Place(below.Point - new Vector3(0, PoleInWreck, 0), Quaternion.Identity);
    }

    /// <summary>The cloth flies away from the aim. The pole is upright, unless a vehicle that leans would bring it there.</summary>
    private void PutBesideAim(VehicleController own, Vector3 right)
    {
        var up = own.Node.Up;
        var foot = Flag.Position - (right - up * Vector3.Dot(right, up)) * BesideAim;
        var missing = Math.Max(0, BesideAim + Vector3.Dot(foot - own.Node.Position, right));
        var pole = Vector3.UnitY * BelowAim - right * missing;
        Flag.Place(foot, Turns.Looking(Vector3.Cross(Vector3.UnitY, right), pole));
    }

    public override bool IsOn(VehicleController vehicle) => Carrier == vehicle;
    public override bool CanBeTakenBy(VehicleController enemy) => Carrier == null && Holds(enemy);

    /// <summary>The time counts for one vehicle; the next one begins anew.</summary>
    /// <returns>Whether it has begun.</returns>
    internal bool Claim(VehicleController? vehicle, float seconds)
    {
        if (vehicle == Claimant) return false;
        Claimant = vehicle;
        ClaimedAt = Clock.Now;
        SecondsToClaim = seconds;
        return vehicle != null;
    }
}
