using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel.Made;

namespace Game.Diy.Editing;

/// <summary>The workshop where people made from photos are changed. It has no screen yet: only what others ask of it.</summary>
public sealed class CharacterEditorMenu : Component
{
    /// <summary>Opens it for one of them, once there is something to open.</summary>
    public void Initialize(DiyObjectType diyObjectType, string characterName) { }

    /// <summary>Opens it for somebody new. Until there is something to open, nobody can be finished.</summary>
    /// <param name="postEditCallback">She is finished, and looks like this.</param>
    /// <param name="cancelEditCallback">Nobody wants her.</param>
    public void InitializeforCreatedCharacter(SceneObject createdObject, Action<Picture> postEditCallback, Action cancelEditCallback) => cancelEditCallback();
}
