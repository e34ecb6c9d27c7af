namespace Fenwaith.Game;

/// <summary>Moves the camera along a row of vehicles. There is a camera path from each vehicle to the next one.</summary>
public sealed class GaragePaths : Component
{
    public required IReadOnlyList<CameraPath> pathAnimators { get; init; }
    public GarageEnum garagePathId { get; init; } = GarageEnum.none;

    private int _vehicleIndex;

    public void SetCamera(Node camera)
    {
        foreach (var path in pathAnimators) path.CameraNode = camera;
    }

    public void SetQuad(Node target)
    {
        foreach (var path in pathAnimators) path.Target = target;
    }

    /// <summary>Places the camera in front of a vehicle. The last vehicle is at the end of the last path.</summary>
    public void Setup(int pathIndexIn)
    {
        _vehicleIndex = Math.Clamp(pathIndexIn, 0, pathAnimators.Count);
        if (_vehicleIndex < pathAnimators.Count) SelectPath(_vehicleIndex, PathMode.Once);
        else if (_vehicleIndex > 0) SelectPath(_vehicleIndex - 1, PathMode.Reverse);
    }

    public void NextTank()
    {
        if (_vehicleIndex < pathAnimators.Count) SelectPath(_vehicleIndex++, PathMode.Once).Play();
    }

    public void PreviousTank()
    {
        if (_vehicleIndex > 0) SelectPath(--_vehicleIndex, PathMode.Reverse).Play();
    }

    public bool IsPlayOtherPath() => pathAnimators.Any(static path => path.IsPlaying);

    private CameraPath SelectPath(int index, PathMode mode)
    {
        for (var i = 0; i < pathAnimators.Count; i++) pathAnimators[i].Node.IsOn = i == index;
        var path = pathAnimators[index];
        path.Mode = mode;
        path.Seek(mode == PathMode.Reverse ? 1 : 0);
        return path;
    }
}
