namespace Fenwaith.Game;

// Whose name is shown: that of one vehicle at a time, whom the player looks at.
public sealed partial class OtmManager
{
    /// <summary>
    /// Another one takes the name once he has been so many heights of the picture nearer to the sight for a second, or twice as many for half
    /// of it. In a crowd it would go to and fro otherwise; whoever is plainly looked at still has it soon.
    /// </summary>
    private const float Loyalty = 0.04f;

    /// <summary>
    /// Where an enemy has a label only while he is in the sight, more heights than these make it no quicker: the name would flash over a
    /// friend each time that the sight slips off.
    /// </summary>
    private const float MostLeadWhereHidden = 0.1f;

    /// <summary>
    /// The view swings while it points so many heights of the picture beside where it has just been pointing: then nobody new has a name,
    /// or all whom it passes would have one for a moment.
    /// </summary>
    private const float Swing = 0.18f;

    /// <summary>
    /// Widths of the picture from its middle. Nobody farther beside it is given a name, nor keeps one beyond the second: it would lie under
    /// the map, or be cut off by the edge.
    /// </summary>
    private const float Aside = 0.36f, FarAside = 0.4f;

    /// <summary>The larger, the sooner it is forgotten where the view has been pointing.</summary>
    private const float LookPace = 10;

    /// <summary>Seconds without a new name after the player has destroyed somebody: his last number would stand beside it.</summary>
    private const float SecondsOfLastNumber = 1;

    private VehicleController? _named;
    private float _lead;
    private double _namesAgainAt;
    private Vector3 _look = Vector3.UnitZ;

    private void ChooseName(Camera camera)
    {
        var isSwinging = IsSwinging(camera);
        if (playerCamera?.TankToHealtProgressbar.OrNone() is { } aimedAt) GiveName(aimedAt); // at once
        else if (NearestToSight(camera, out var lead) is not { } nearest) GiveName(null);
        else if (nearest == _named) _lead = 0;
        else
        {
            if (lead == null) _named = null; // before anybody else has it, it would lie under the map
            if (isSwinging || Clock.Now < _namesAgainAt) return;
            var most = HidesEnemies ? MostLeadWhereHidden : float.MaxValue;
            _lead += MathF.Min(lead ?? most, most) * Clock.Delta;
            if (_lead > Loyalty) GiveName(nearest);
        }
    }

    private void GiveName(VehicleController? vehicle) => (_named, _lead) = (vehicle, 0);

    private bool IsSwinging(Camera camera)
    {
        var ahead = camera.Node.Forward;
        var degrees = Turns.Degrees(_look, ahead);
        _look = Vector3.Lerp(_look, ahead, MathUtils.ShareOfWay(LookPace, Clock.Delta));
        return degrees > Swing * camera.FieldOfView;
    }

    /// <summary>Of those who have a label: somebody hidden would keep the name from all others.</summary>
    /// <param name="lead">Heights of the picture by which he is nearer than the one who has the name, if that one may keep it.</param>
    private VehicleController? NearestToSight(Camera camera, out float? lead)
    {
        var sight = GameManager.Instance?.ResolveGunSightScreenPointForRaycast() ?? default;
        VehicleController? nearest = null;
        var least = float.MaxValue;
        float? ofNamed = null;
        foreach (var item in tankItemArray)
        {
            if (!item.HasLabel) continue;
            var isNamed = item.tankController == _named;
            if (MathF.Abs(item.LabelAt / Screen.Width - 0.5f) > (isNamed ? FarAside : Aside)) continue;
            var place = camera.ToScreen(item.tankController.LockPosition);
            var beside = Vector2.Distance(new(place.X, place.Y), new(sight.X, sight.Y)) / Screen.Height;
            if (isNamed) ofNamed = beside;
            if (beside < least) (nearest, least) = (item.tankController, beside);
        }
        lead = ofNamed - least;
        return nearest;
    }
}
