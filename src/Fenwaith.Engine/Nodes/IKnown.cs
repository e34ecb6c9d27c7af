namespace Fenwaith.Engine;

/// <summary>
/// A class of components that lists this interface is found without a search, and so are all who answer an interface that derives
/// from it: see <see cref="Known{T}"/>.
/// </summary>
public interface IKnown
{
    /// <summary>Lower ones stand first.</summary>
    int Place => 0;
}
