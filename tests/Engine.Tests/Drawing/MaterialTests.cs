using System.Numerics;
using Engine.Tests.Assets;

namespace Engine.Tests.Drawing;

public sealed class MaterialTests : ContentTest
{
    [Fact]
    public void MaterialFileSetsTheShadersValuesAndCopiesAreIndependent()
    {
        Write(
            ("shaders/sheen.frag", "uniform float speed;\nuniform vec4 tint;\nuniform sampler2D gloss;\nvoid main() { result = tint * light(world); }"),
            ("materials/sheen.material", "shader sheen\nblend multiply\nvalues [speed 0.5, tint 1 0.5 0 1]"));

        var material = Engine.Assets.Load<Material>("sheen")!;
        Assert.Equal((Blend.Multiply, 0.5f, new Vector4(1, 0.5f, 0, 1)), (material.Blend, material.Get("speed").X, material.Get("tint")));
        Assert.Equal((true, true, false), (material.Takes("gloss"), material.Takes("speed"), material.Takes("result")));

        var own = material.Copy();
        own.Set("speed", 2);
        Assert.Equal((0.5f, 2), (material.Get("speed").X, own.Get("speed").X));
    }
}
