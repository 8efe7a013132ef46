/*
 * Creates banners inactive and linked to this pool, so that a banner can return itself through
 * tabPool when disabled.
 */
using Game.App;

namespace Game.Kitchen.Collections;

/// <summary>Keeps a place's banners for reuse.</summary>
public sealed class CollectionItemNameDisplayPool : ObjectPool<CollectionItemNameDisplay>
{
    public override CollectionItemNameDisplay CreateComponent()
    {
        var banner = base.CreateComponent();
        banner.Object.Active = false;
        banner.tabPool = this;
        return banner;
    }
}
