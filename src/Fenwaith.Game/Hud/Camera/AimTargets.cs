namespace Fenwaith.Game;

/// <summary>The vehicles that the player is aiming at, updated in every frame.</summary>
public sealed class AimTargets
{
    /// <summary>Whether aim assist turns the camera at the moment.</summary>
    public bool IsCameraAssisted { get; set; }

    /// <summary>The enemy towards which aim assist turns the camera, or did until a moment ago.</summary>
    public VehicleController? CameraAssistEnemy { get; set; }

    /// <summary>The vehicle near the crosshair that the gun follows, or that the camera follows vertically.</summary>
    public VehicleController? AssistedEnemy { get; set; }

    /// <summary>The enemy on which the player has locked aim assist or, without a lock, could lock it now.</summary>
    public VehicleController? LockableEnemy { get; set; }

    /// <summary>The vehicle nearest to the line of sight, friend or enemy.</summary>
    public VehicleController? NearestVehicle { get; set; }

    /// <summary>The outlined vehicle, whose hit points are shown. Null once it's destroyed.</summary>
    public VehicleController? OutlinedVehicle { get => field is { IsDestroyed: false } ? field : null; set; }

    /// <summary>Forgets the enemy towards which the camera has turned, unless aim assist has started again.</summary>
    public void ForgetIdleEnemy()
    {
        if (!IsCameraAssisted) CameraAssistEnemy = null;
    }

    public void StopCameraAssist()
    {
        IsCameraAssisted = false;
        CameraAssistEnemy = null;
    }
}
