using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>Celebrates dishes that are made for the first time. There are no recipes yet.</summary>
public sealed class RecipesUnlocker : Component
{
    public void Initialize() { }

    public void Deinitialize() { }
}
