namespace Game;

/// <summary>Gives a picture another shader while it is shown on a screen.</summary>
public sealed class MaterialReplacer : Component
{
    public Renderer? skinnedRendererToSearch;

    /// <summary>The shader is replaced only if the name of the picture's material contains the name of this one.</summary>
    public Material? SearchForMaterial;

    public Shader? replacementShader;

    public void ReplaceMaterials()
    {
        if (skinnedRendererToSearch == null || skinnedRendererToSearch.Material is not Material worn || SearchForMaterial == null || replacementShader == null)
            return;
        if (!worn.Name.Contains(SearchForMaterial.Name, StringComparison.Ordinal))
            return;
        var copy = worn.Copy();
        copy.Shader = replacementShader;
        skinnedRendererToSearch.Material = copy;
    }
}
