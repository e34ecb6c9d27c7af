using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The base class of scenes that show pages of the hangar's menu without a server.</summary>
public abstract class MenuPageScene : VisualScene
{
    protected virtual string Language => StaticIdentifiers.EN_TRANS;

    public override Node Build()
    {
        UserSettings.Instance.Translation = Language;
        return new Node("Menu").WithChildren(MainMenuScreen.BuildWithHangar());
    }
}
